import type { Activity } from './activity';

const found: Record<string, Activity> = import.meta.glob('./**/*.activity.ts', { eager: true, import: 'default' });

/** All activities with an icon in the hall, by the names of their files, in the order of their numbers. */
export const activities = Object.entries(found)
  .map(([path, activity]) => ({ ...activity, name: path.slice(path.lastIndexOf('/') + 1, -'.activity.ts'.length) }))
  .sort((a, b) => a.id - b.id);
