/** Whether somebody's role on the platform opens an area, or gives a right of its own such as "purge". */
export const opensArea = (areas: readonly string[] | undefined, area: string): boolean =>
  areas?.some((one) => one === '*' || one === area) ?? false
