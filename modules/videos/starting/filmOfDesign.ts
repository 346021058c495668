import { readWaitingFiles } from '~/modules/create/services/projects/readWaitingFiles'
import { loadDesignBySession } from '~/modules/create/services/store/loadDesign'
import { emptyFilm, type VideoProject } from '~/modules/videos/model/film'
import { filmOfSlides, type Slide } from '~/modules/videos/model/storedSlides'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { drawPage } from '~/shared/drawing/page/drawPagePicture'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { withoutEmptyPlaces } from '~/shared/drawing/page/emptyPlaces'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { createSlidesProjectFromDesign } from './slidesOfDesign'

const nothingBehind = { type: 'color' as const, color: 'transparent' }

/** Elements that no clip can show, such as charts and drawn paths, in groups that lie directly over each other. */
function groupsToDraw({ elements }: DesignPage, known: ReadonlySet<string>): CanvasElement[][] {
  const groups: CanvasElement[][] = []
  let isOpen = false
  for (const element of elements.filter(({ parentId }) => !parentId)) {
    const isDrawn = !known.has(element.id)
    if (isDrawn && isOpen) groups.at(-1)?.push(element)
    else if (isDrawn) groups.push([element])
    isOpen = isDrawn
  }
  return groups
}

/** What lies within containers is drawn with them. */
function withMembers(elements: CanvasElement[], page: DesignPage): CanvasElement[] {
  const ids = new Set(elements.map(({ id }) => id))
  for (let count = 0; count !== ids.size;) {
    count = ids.size
    for (const { id, parentId } of page.elements) if (parentId && ids.has(parentId)) ids.add(id)
  }
  return page.elements.filter(({ id }) => ids.has(id))
}

/** The same slide with pictures of all that no clip can show, each at its height. */
async function withPictures(slide: Slide, page: DesignPage): Promise<Slide> {
  const groups = groupsToDraw(page, new Set(slide.elements.map(({ id }) => id)))
  const hasGround = page.background?.type === 'gradient' || page.background?.type === 'image'
  const drawings = [
    ...(hasGround ? [{ page: { ...page, elements: [] }, zIndex: 0 }] : []),
    ...groups.map((group) => ({
      page: { ...page, background: nothingBehind, elements: withMembers(group, page) },
      zIndex: page.elements.findIndex((element) => element === group[0]) + 1,
    })),
  ]
  const pictures: Slide['elements'] = []
  for (const drawing of drawings) {
    // oxlint-disable-next-line no-await-in-loop -- each drawing takes the page for a moment
    const canvas = await drawPage(withoutEmptyPlaces(drawing.page), Math.min(page.width, 1920)).catch(() => undefined)
    if (!canvas) continue
    const id = crypto.randomUUID()
    const whole = { x: 0, y: 0, width: 100, height: 100, rotation: 0, opacity: 100, zIndex: drawing.zIndex }
    const content = { id, trackId: '', type: 'image' as const, name: slide.name, fitMode: 'cover' as const }
    pictures.push({ id, type: 'image', ...whole, content: { ...content, src: canvas.toDataURL('image/png') } })
  }
  const elements = [...pictures, ...slide.elements].toSorted((first, second) => first.zIndex - second.zIndex)
  return { ...slide, elements }
}

/** A design with pages as a film in slides. */
export async function filmOfDesign(id: string): Promise<VideoProject> {
  await readWaitingFiles([id])
  const loaded = await loadDesignBySession(id, {})
  // What is drawn has to be there, however long ago the design was opened last.
  const pages = await withFreshMedia(loaded?.pages ?? [], id)
  const project = loaded && createSlidesProjectFromDesign({ name: loaded.design.name, pages })
  if (!project) throw new Error('The design has no pages')
  const slides: Slide[] = []
  for (const [index, slide] of project.slides.entries()) {
    const page = pages[index]
    // oxlint-disable-next-line no-await-in-loop -- each drawing takes the page for a moment
    slides.push(page ? await withPictures(slide, page) : slide)
  }
  return filmOfSlides({ ...emptyFilm(project.id, project.name), ...project, slides })
}
