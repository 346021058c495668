/** What reads and writes all texts (`tools/texts/`). */
export function textTools(): Promise<typeof import('./texts/main')>
