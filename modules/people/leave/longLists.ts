/** More people than this scroll by themselves, so that what stands below them stays within reach. */
const many = 30

/** How a table of people scrolls: sideways where it is wider than its room, and down where it is long. */
export const scrollingOf = (count: number): string =>
  count > many ? 'max-h-[70vh] overflow-auto' : 'overflow-x-auto overflow-y-hidden'
