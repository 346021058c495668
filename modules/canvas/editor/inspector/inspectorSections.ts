import type { ComponentType } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { type LatePart, lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'

type SectionProps = { elements: CanvasElement[] }

/** What a `<name>.section.ts` in this folder says of a section of properties. */
type SectionFile = {
  /** Its place from the top. */
  order: number
  /**
   * While elements are chosen, what they look like and how they move; while none are and the page itself can be set; while a
   * line is drawn or a shape edited by its points; what a template leaves to those who use it.
   */
  of: 'elements' | 'motion' | 'page' | 'line' | 'point' | 'rules'
  /** Designs have it where nothing is said. */
  on?: 'whiteboard' | 'everything'
  /** Most people use it: those who work with few tools have it, too. */
  isBasic?: boolean
  /** Whether it has anything to set of these elements. */
  fits?: (elements: CanvasElement[]) => boolean
  load: () => Promise<ComponentType<SectionProps>>
}

export type InspectorSectionPart = Omit<SectionFile, 'load'> & { Content: LatePart<SectionProps> }

export const inspectorSection = ({ load, ...section }: SectionFile): InspectorSectionPart => ({
  ...section,
  Content: lazyWithRetry(load),
})
