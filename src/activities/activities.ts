import type { Activity } from './activity';

const found: Record<string, Activity> = import.meta.glob('./**/*.activity.ts', { eager: true, import: 'default' });

/** All activities with an icon in the hall, with the names of their files, sorted by number. */
export const activities = Object.entries(found)
  .map(([path, activity]) => ({ ...activity, name: path.slice(path.lastIndexOf('/') + 1, -'.activity.ts'.length) }))
  .sort((a, b) => a.id - b.id);
