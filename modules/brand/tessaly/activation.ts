/** Stored once this browser has opened the workspace that came over: from then on the campaign leads home. */
export const activatedKey = 'zorvex:tessaly_workspace_activated'
