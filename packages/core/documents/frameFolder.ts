/** Holds small pictures of the frames on open canvases. */
export const frameBucket = 'rasterized-nodes'

/** Where those of one design lie there: whoever sees its row sees them. */
export const frameFolder = (workspaceId: string, designId: string) =>
  `${workspaceId}/workspace_design_projects/${designId}`
