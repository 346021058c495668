import type { Point } from '~/modules/create/services/page/element'

export type Keys = { shift: boolean; alt: boolean; command: boolean }

/** Where the pointer is, on the stage and on the page, with the keys held. */
export type Place = { screen: Point; world: Point; keys: Keys }

/** What happens between a press and its release. */
export type Gesture = {
  /** At most once a frame, after the pointer has left the place of the press. */
  move: (place: Place) => void
  /** Keeps what was done; without movement it was a click. */
  end: (isMoved: boolean) => void
  /** Puts everything back as it was. */
  cancel: () => void
}
