import { type DropPlace, dropElements } from '~/modules/canvas/commands/reparent'
import { settledPages } from '~/modules/canvas/document/designStore'
import { hasAutoLayout } from '~/shared/drawing/settling/layOutFrame'
import { fieldChanges } from '~/modules/canvas/document/diffElements'
import { pageBox } from '~/shared/drawing/page/elementGeometry'
import type { Patches } from '~/modules/canvas/document/withFollowing'
import type { Point } from '~/shared/drawing/page/element'
import { dropPlace } from '~/modules/canvas/stage/dropPlace'
import { isOpenContainer, isScreen } from '~/modules/canvas/stage/targets'
import { movedBy } from '~/modules/canvas/stage/preview'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Who joins a frame or a section sees where it is; a frame that is as good as a page needs no words. */
function tellAdded(view: StageView, { parentId = '' }: DropPlace): void {
  const container = view.design.store.find(parentId)
  if (!container || container.type === 'sticky' || (container.type === 'frame' && container.frameConfig?.isTopLevel))
    return
  const kind =
    container.type === 'section'
      ? translations.t('editor:i18n.section', 'Section')
      : translations.t('editor:i18n.frame', 'Frame')
  const title = translations.t('editor:i18n.addedToLabel', 'Added to {{label}}', { label: container.name ?? kind })
  showToast({ kind: 'done', title })
}

const aboveAll = '1000000'

/** Lets elements that are being moved join a container: it lights up, and what lies in it makes room. */
export function createDropping(view: StageView, ids: string[]) {
  const { store, state } = view.design
  const { pageId } = state.get()
  const moving = new Set(ids)
  const isFromLayout = ids.some((id) => {
    const around = store.find(store.find(id)?.parentId ?? '')
    return !!around && hasAutoLayout(around)
  })
  let known: { key: string; patches: Patches } | undefined
  let place: DropPlace | undefined
  let isRaised = false

  /** What all others would do, worked out once for each place. */
  function roomFor(target: DropPlace): Patches {
    const key = `${target.parentId} ${target.index}`
    if (known?.key === key) return known.patches
    const pages = store.pages.get()
    const { actions } = dropElements(store, pageId, ids, { x: 0, y: 0 }, target)
    const after = settledPages(pages, actions).find(({ id }) => id === pageId)
    const patches = (after?.elements ?? []).flatMap((next): Patches => {
      const element = store.find(next.id)
      const changes = element && element !== next && !moving.has(next.id) ? fieldChanges(element, next) : undefined
      return changes ? [[next.id, changes.next]] : []
    })
    known = { key, patches }
    return patches
  }

  /** Over the container in which they will lie: it would cover those that are below it on the page. */
  function raise(isOver: boolean): void {
    if (isOver === isRaised) return
    isRaised = isOver
    view.marks.raisedIds = isOver ? ids : undefined
    for (const id of ids) {
      const node = view.preview.nodeOf(id)
      const box = node instanceof SVGElement ? node.ownerSVGElement : node
      if (box) box.style.zIndex = isOver ? aboveAll : String((node === box && store.find(id)?.zIndex) || '')
    }
  }

  return {
    /** Shows the elements moved by a way with the pointer at a point. */
    show(point: Point, way: Point): void {
      place = dropPlace(store, view.boxes(), pageId, point, ids)
      // Only a layout makes room, or closes up.
      if (!place || (place.index === undefined && !isFromLayout)) view.preview.move(ids, way)
      else view.preview.present([...roomFor(place), ...movedBy(store, ids, way)])
      // A layout decides where it comes to lie.
      if (place?.index !== undefined) view.marks.guides = []
      const container = place?.parentId && view.preview.find(place.parentId)
      view.marks.area = container ? pageBox(container, view.preview.find) : undefined
      raise(!!container)
    },
    /** Whether it put them somewhere else. */
    drop(way: Point): boolean {
      if (!place) return false
      const isNew = ids.some((id) => store.find(id)?.parentId !== place?.parentId)
      const isDone = view.design.run(dropElements(store, pageId, ids, way, place))
      if (isDone && isNew) {
        const container = store.find(place.parentId ?? '')
        const isOpen = isOpenContainer(container) || isScreen(view.design, container)
        view.design.select(ids, isOpen ? undefined : place.parentId)
        tellAdded(view, place)
      }
      return true
    },
    stop() {
      raise(false)
      place = undefined
      view.marks.area = undefined
    },
  }
}
