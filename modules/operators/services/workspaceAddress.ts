/** The record of a workspace in the console; each name of a workspace there leads to it. */
export const workspaceAddress = (id: string): string => `/super-admin/workspaces/${id}`
