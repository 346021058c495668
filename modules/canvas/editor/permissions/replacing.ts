import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { RuledElement } from '~/packages/core/templates/rules/designParts'
import { pictureSourcesOf } from './pictureSources'

const replaceable: string[] = ['image', 'logo', 'clip-frame', 'video', 'icon', 'shape', 'svg-path', 'text']
const pictures: string[] = ['image', 'logo', 'clip-frame']

export const isPicture = ({ type }: { type: string }): boolean => pictures.includes(type)

/** Whether its template lets something else only come from a list or from folders of the brand. */
export const hasRestrictedReplaceSource = (design: OpenDesign, element: RuledElement): boolean =>
  !pictureSourcesOf(design, element).sources.includes('any')

/** Whether anything else may come in the place of an element, from wherever its template takes it. */
export const canReplaceElementContent = (design: OpenDesign, element: CanvasElement): boolean =>
  replaceable.includes(element.type) &&
  !element.locked &&
  (design.may(element.id, 'editContent') || choosesOffered(design, element))

/** Whether there is something to choose from where the choice is limited. */
export function hasRestrictedReplaceChoices(design: OpenDesign, element: CanvasElement): boolean {
  const { sources, list, folders } = pictureSourcesOf(design, element)
  return (sources.includes('specific') && list.length > 0) || (sources.includes('brand-assets') && folders.length > 0)
}

/** Whether people choose from what its template offers. They always can, whatever else it fixes. */
export const choosesOffered = (design: OpenDesign, element: CanvasElement): boolean =>
  !design.isReadOnly && !element.locked && hasRestrictedReplaceSource(design, element)

/** The same elements, with the pictures that are cut by a group in the place of that group. */
export function expandMaskedGroupImages(design: OpenDesign, elements: CanvasElement[]): CanvasElement[] {
  const { store } = design
  return elements.flatMap((element) => {
    const { mask, children = [] } = element
    if (!mask?.nodeId) return element
    const members = children.flatMap((id) => (id === mask.nodeId ? [] : (store.find(id) ?? [])))
    return members.filter(isPicture).toReversed()
  })
}

/** What a picture does not keep of the one before it: how that was cut, and whose it was. */
export const ofFormerPicture: ElementPatch = {
  imageCrop: undefined,
  clipPathImageOffset: undefined,
  imageStorageKey: undefined,
  cutOutOf: undefined,
  brandAssetId: undefined,
  brandAssetClass: undefined,
  brandAssetName: undefined,
}

/** A logo may have been a drawing, which would hide its picture. */
export const ofFormerLogo: ElementPatch = { src: undefined, svgContent: undefined, svgViewBox: undefined }
