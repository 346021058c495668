import { text, type Text } from '~/packages/core/text'

/** The first that an address contains gives a page its title. */
const titles: [part: string, title: Text][] = [
  ['/social/recordings', text('common:pageTitle.recordings', 'Recordings')],
  ['/social/events', text('common:pageTitle.events', 'Events')],
  ['/social/create', text('common:pageTitle.createEvent', 'Create Event')],
  ['/social', text('common:pageTitle.social', 'Social')],
  ['/glinto', text('common:pageTitle.shortVideos', 'Short videos')],
  ['/brand-assets', text('common:pageTitle.brandAssets', 'Brand Assets')],
  ['/templates', text('common:pageTitle.templates', 'Templates')],
  ['/projects', text('common:pageTitle.projects', 'Projects')],
  ['/pdf-tools', text('common:pageTitle.pdfTools', 'PDF Tools')],
  ['/distribution', text('common:pageTitle.distribution', 'Distribution')],
  ['/print-orders', text('common:pageTitle.printOrders', 'Print Orders')],
  ['/content-planner', text('common:pageTitle.contentPlanner', 'Content Planner')],
]

/** What the browser's tab says of a page below `/create` that has no better name yet. */
export const createPageTitle = (path: string): Text =>
  titles.find(([part]) => path.includes(part))?.[1] ?? text('common:pageTitle.designStudio', 'Design Studio')
