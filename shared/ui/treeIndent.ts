/** How far the row of a tree stands in. Far down each level takes less, so that names keep their room in narrow panels. */
export const treeIndent = (depth: number, step = 16): number => Math.min(depth, 3) * step + Math.max(0, depth - 3) * 5
