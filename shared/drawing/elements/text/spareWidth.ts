/** What the box of lines that never wrap has beyond them. It goes once they do. */
export const spareWidth = (fontSize: number) => Math.min(fontSize, 24)
