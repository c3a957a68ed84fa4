/**
 * The builders that layouts are made of. Each gives a component or a node; both may stand in a list of children, and
 * `false` leaves a place out. Places are measured from the parent's middle, y up; rows, columns and grids place their
 * children themselves. `common/ui/kit.prefab.ts` shows them all at work: `npm run shots kit`.
 */
export * from './amounts';
export * from './banners';
export * from './buttons';
export * from './fields';
export * from './lights';
export * from './lines';
export * from './lists';
export * from './marks';
export * from './packs';
export * from './parts';
export * from './plate';
export * from './popups';
export * from './surfaces';
export * from './tabs';
