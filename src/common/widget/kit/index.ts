/**
 * The builders for layouts. Each returns a component or a node. Lists of children take both, and skip `false`. Places
 * are measured from the parent's middle, y up; rows, columns and grids place their children themselves.
 * `common/ui/kit.prefab.ts` shows all of them: `npm run shots kit`.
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
