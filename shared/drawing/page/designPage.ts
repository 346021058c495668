import type { ElementAnimation } from '~/shared/drawing/motion/elementAnimation'
import type { CanvasElement } from './element'

export type PageBackground = {
  id?: string
  /** That of the page of which this one is a copy: rules of a template go by it. */
  ruledAs?: string
  type?: 'color' | 'gradient' | 'image'
  color?: string
  gradient?: string
  imageSrc?: string
  imageStorageKey?: string
  imageSize?: string
  imagePosition?: string
  /** Percent. */
  imageOpacity?: number
}

/** A typeface that came in an imported file, for all who don't have it. */
export type PageFont = { family: string; weight: string; style: string; storageKey: string }

export type DesignPage = {
  id: string
  name: string
  width: number
  height: number
  /** That of a whiteboard, which goes on in all directions: its size says nothing. */
  isEndless?: boolean
  /** Where its corner lies on that one, once it has got an edge. It is never stored. */
  origin?: { x: number; y: number }
  background?: PageBackground
  fonts?: PageFont[]
  /** Flat, the lowest first; members of a container name it in `parentId`. */
  elements: CanvasElement[]
  figmaSourceInfo?: { figmaPageId?: string; figmaPageName?: string; originalX?: number; originalY?: number }
  spreadPosition?: { x: number; y: number }
  showSlideNumber?: boolean
  showDate?: boolean
  footerText?: string
  headerText?: string
  headerColor?: string
  headerFontFamily?: string
  headerFontWeight?: string | number
  headerFontSize?: number
  guides?: Guide[]
  /** How elements come in that have no movement of their own. */
  defaultAnimation?: ElementAnimation
  /** False where they come in one after the other. */
  animateTogether?: boolean
  /** How long the page stands once all is there, in milliseconds. */
  pageDuration?: { duration?: number }
  /** Rules of a template for all that lies on the page. */
  permissions?: Record<string, unknown>
}

/** A line of the ruler: so far from the top edge, or from the left one. */
export type Guide = { id: string; orientation: 'horizontal' | 'vertical'; position: number }
