import { text, type Text } from '~/packages/core/text'

export const overlayPositions = [
  'top-left',
  'top-center',
  'top-right',
  'middle-left',
  'middle-center',
  'middle-right',
  'bottom-left',
  'bottom-center',
  'bottom-right',
] as const
export type OverlayPosition = (typeof overlayPositions)[number]

/** What people hear of a place. */
export const positionNames: Record<OverlayPosition, Text> = {
  'top-left': text('glinto:place.topLeft', 'top left'),
  'top-center': text('glinto:place.topCenter', 'top center'),
  'top-right': text('glinto:place.topRight', 'top right'),
  'middle-left': text('glinto:place.middleLeft', 'middle left'),
  'middle-center': text('glinto:place.middleCenter', 'middle center'),
  'middle-right': text('glinto:place.middleRight', 'middle right'),
  'bottom-left': text('glinto:place.bottomLeft', 'bottom left'),
  'bottom-center': text('glinto:place.bottomCenter', 'bottom center'),
  'bottom-right': text('glinto:place.bottomRight', 'bottom right'),
}

type Side = 'start' | 'center' | 'end'

/** Where a place lies, down and across. */
export function overlayAlignment(position: string): { vertical: Side; horizontal: Side } {
  return {
    vertical: position.includes('top') ? 'start' : position.includes('middle') ? 'center' : 'end',
    horizontal: position.includes('left') ? 'start' : position.includes('right') ? 'end' : 'center',
  }
}

/** Where a box of this length begins on a side, with a margin at both ends. */
export const placeOf = (side: Side, whole: number, length: number, margin: number): number =>
  ({ start: margin, center: (whole - length) / 2, end: whole - length - margin })[side]
