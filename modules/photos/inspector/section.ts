export const section = 'grid gap-2 border-b px-4 py-3'
export const sectionHeading = 'text-sm font-semibold'
