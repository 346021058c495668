import type { NewElement } from '~/shared/drawing/page/element'

const outlines = {
  sparkle:
    'M12 3l2.2 6.1a1.2 1.2 0 0 0 .7.7L21 12l-6.1 2.2a1.2 1.2 0 0 0-.7.7L12 21l-2.2-6.1a1.2 1.2 0 0 0-.7-.7L3 12l6.1-2.2a1.2 1.2 0 0 0 .7-.7Z',
  star: 'M12 2.5l2.9 6 6.6.9-4.8 4.6 1.2 6.5L12 17.4l-5.9 3.1 1.2-6.5L2.5 9.4l6.6-.9Z',
  zap: 'M13 2.5L4 13.5h7l-1 8 9-11h-7Z',
  heart: 'M12 20.5C7 17 2.5 13 2.5 8.6A5 5 0 0 1 12 6.4a5 5 0 0 1 9.5 2.2C21.5 13 17 17 12 20.5Z',
  gift: 'M4 12v9h16v-9M3 8h18v4H3ZM12 8v13M12 8C9 8 7 6.8 7 5a2 2 0 0 1 2-2c2 0 3 2.5 3 5ZM12 8c3 0 5-1.2 5-3a2 2 0 0 0-2-2c-2 0-3 2.5-3 5Z',
  clock: 'M12 3a9 9 0 1 0 0 18a9 9 0 1 0 0-18ZM12 7v5l3.5 2',
  tag: 'M3 3h9l9 9-9 9-9-9ZM7.5 7.5h.01',
  alert: 'M12 3a9 9 0 1 0 0 18a9 9 0 1 0 0-18ZM12 8v4.5M12 16h.01',
  'arrow-up': 'M12 20V4M5 11l7-7 7 7',
  'arrow-down': 'M12 4v16M5 13l7 7 7-7',
  'chevron-up': 'M5 15l7-7 7 7',
}

export type MarkName = keyof typeof outlines

export const isMark = (name: string): name is MarkName => Object.hasOwn(outlines, name)

/** A small sign, drawn in lines or as an area. */
export function mark(name: MarkName, size: number, color: string, isFilled = false): NewElement {
  const paint = isFilled
    ? 'fill="currentColor"'
    : 'fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"'
  return {
    type: 'icon',
    width: size,
    height: size,
    fill: color,
    svgContent: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><path ${paint} d="${outlines[name]}"/></svg>`,
    svgIsFullDocument: true,
  }
}
