/**
 * Class strings kept in one place for sections and their headings.
 */
export const section = 'grid gap-3 border-b px-4 py-4'
export const heading = 'text-sm font-semibold'
