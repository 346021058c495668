/*
 * Gives each kind of transition the name people read, as a translation key with its English
 * wording.
 */
import { type Text, text } from '~/packages/core/text'
import type { TransitionKind } from './transitions'

/**
 * The `Record` over `TransitionKind` ties this to the list of kinds: a kind added there doesn't
 * compile until it is named here.
 */
export const transitionNames: Record<TransitionKind, Text> = {
  none: text('videos:transitions.none', 'None'),
  fade: text('videos:transitions.fade', 'Fade'),
  dissolve: text('videos:transitions.dissolve', 'Dissolve'),
  'wipe-left': text('videos:transitions.wipeLeft', 'Wipe left'),
  'wipe-right': text('videos:transitions.wipeRight', 'Wipe right'),
  'wipe-up': text('videos:transitions.wipeUp', 'Wipe up'),
  'wipe-down': text('videos:transitions.wipeDown', 'Wipe down'),
  'slide-left': text('videos:transitions.slideLeft', 'Slide left'),
  'slide-right': text('videos:transitions.slideRight', 'Slide right'),
  'zoom-in': text('videos:transitions.zoomIn', 'Zoom in'),
  'zoom-out': text('videos:transitions.zoomOut', 'Zoom out'),
  blur: text('videos:transitions.blur', 'Blur'),
}
