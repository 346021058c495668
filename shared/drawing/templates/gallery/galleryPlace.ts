import type { TemplateFilter } from '~/shared/drawing/templates/templatesData'

/** What of the gallery is open: in the address of its page, and for as long as it is open in a dialog. */
export type GalleryPlace = Omit<TemplateFilter, 'byUse' | 'drafts' | 'groups' | 'words'> & {
  /** The template that is looked at. */
  opened: string
}

export const galleryStart: GalleryPlace = { category: '', below: '', search: '', values: '', opened: '' }

const [narrowest, gap] = [200, 16]

/** So many cards stand side by side, two on a phone. All are of one height. */
export const galleryColumns = (width: number) => Math.max(2, Math.floor((width + gap) / (narrowest + gap)))
export const cardHeight = 250

const steps: Record<string, ((columns: number) => number) | undefined> = {
  ArrowRight: () => 1,
  ArrowLeft: () => -1,
  ArrowDown: (columns) => columns,
  ArrowUp: (columns) => -columns,
}

/** How many templates further a key leads; nothing for other keys. */
export const stepOf = (key: string, columns: number): number | undefined => steps[key]?.(columns)
