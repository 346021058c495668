/** Whether somebody's role on the platform opens an area, gives a right of its own such as "purge", or a part of an area such as
 * "workspaces.view", which all of "workspaces" includes. */
export const opensArea = (areas: readonly string[] | undefined, area: string): boolean =>
  areas?.some((one) => one === '*' || one === area || one === area.split('.')[0]) ?? false
