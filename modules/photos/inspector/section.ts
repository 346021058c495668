/**
 * Holds the shared Tailwind classes for a section and its heading.
 */
export const section = 'grid grid-cols-[minmax(0,1fr)] gap-2 border-b px-4 py-3'
export const sectionHeading = 'text-sm font-semibold'
