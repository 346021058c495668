/** How far around a stroke of this size something is looked for that can take its place. */
export const healReach = (size: number): number => Math.max(3 * size, Math.min(8 * size, 600))
