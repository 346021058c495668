import type { Point } from '~/shared/drawing/page/element'

export type Keys = { shift: boolean; alt: boolean; command: boolean }

/** Where the pointer is, on the stage and on the page, with the keys held. */
export type Place = {
  screen: Point
  world: Point
  keys: Keys
  /** All places on the page since the last step, where the pointer tells more of them than there are frames. */
  passed?: Point[]
}

/** What happens between a press and its release. */
export type Gesture = {
  /** At most once a frame, after the pointer has left the place of the press. */
  move: (place: Place) => void
  /** Keeps what was done; without movement it was a click. */
  end: (isMoved: boolean) => void
  /** Puts everything back as it was. */
  cancel: () => void
}
