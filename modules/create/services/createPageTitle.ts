/** The first that an address contains gives a page its title. */
const titles = [
  ['/social/recordings', 'Recordings'],
  ['/social/events', 'Events'],
  ['/social/create', 'Create Event'],
  ['/social', 'Social'],
  ['/glinto', 'Short videos'],
  ['/brand-assets', 'Brand Assets'],
  ['/templates', 'Templates'],
  ['/projects', 'Projects'],
  ['/pdf-tools', 'PDF Tools'],
  ['/distribution', 'Distribution'],
  ['/print-orders', 'Print Orders'],
  ['/content-planner', 'Content Planner'],
] as const

/** What the browser's tab says of a page below `/create` that has no better name yet. */
export const createPageTitle = (path: string): string =>
  titles.find(([part]) => path.includes(part))?.[1] ?? 'Design Studio'
