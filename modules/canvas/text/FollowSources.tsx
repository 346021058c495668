import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { fittedPatches } from '~/modules/canvas/document/fittedPatches'
import { useCompanyFields } from '~/shared/companies/useCompanyFields'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { followingPatch } from '~/packages/core/brand/brandUses'
import { text } from '~/packages/core/text'
import { allAssetsQuery, wordsOf } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { usePart } from '~/shared/editor/observable'

type Update = (id: string, fields: ElementPatch) => void

/** What markup says, with its lines. */
function markupWords(markup: string): string {
  const template = document.createElement('template')
  template.innerHTML = markup.replace(/<br\s*\/?>|<\/(div|p|li)>/gi, '$&\n')
  return template.content.textContent ?? ''
}

/** The change that gives a text the present words of its source, if it still says what it took from there. */
export const nextWords = (element: CanvasElement, words: string | undefined): ElementPatch | undefined =>
  followingPatch(element, words, markupWords)

type Read = () => CanvasElement[]

/** Visits the texts whenever their sources say something new, and gives each the same words only once. */
function useFollowing(
  read: Read,
  words: Map<string, string>,
  keyOf: (element: CanvasElement) => string,
  update: Update,
) {
  const pushed = useRef(new Map<string, string>())
  const visit = useEffectEvent(() => {
    for (const element of read()) {
      const next = words.get(keyOf(element))
      const patch = nextWords(element, next)
      if (!patch || next === undefined || pushed.current.get(element.id) === next) continue
      pushed.current.set(element.id, next)
      update(element.id, patch)
    }
  })
  const said = JSON.stringify([...words])
  useEffect(() => {
    // Texts are measured, which waits until the page has been drawn.
    const timer = setTimeout(() => visit())
    return () => clearTimeout(timer)
  }, [said])
}

const isSavedText = ({ brandAssetClass, brandAssetId }: CanvasElement) => brandAssetClass === 'text' && !!brandAssetId
const isFact = ({ companyField }: CanvasElement) => !!companyField

/** Keeps texts as the brand has saved them. */
export function useBrandTextAssetSync(read: Read, update: Update): void {
  const place = useAssetPlace()
  const { data } = useQuery({ ...allAssetsQuery(place), enabled: place.workspaceId !== '' && place.userId !== '' })
  const words = new Map((data?.brand_assets?.text ?? []).map((asset) => [asset.id, wordsOf(asset)]))
  useFollowing(read, words, ({ brandAssetId = '' }) => brandAssetId, update)
}

/** Keeps texts as the companies of the workspace say it. */
export function useCompanyFieldSync(read: Read, update: Update): void {
  const { values } = useCompanyFields()
  const keyOf = ({ companyField = '', companyEntityId: id }: CanvasElement) =>
    id ? `${id}:${companyField}` : companyField
  useFollowing(read, values, keyOf, update)
}

const label = text('editor:history.followed', 'New words from the brand')

function createUpdate({ design, together }: CanvasEditor): Update {
  return (id, fields) => {
    const shared = together.get()
    // Of those who write together one does it: two would write the words twice.
    if (shared && Math.min(...shared.awareness.getStates().keys()) < shared.ydoc.clientID) return
    const page = design.store.pages.get().find((each) => each.elements.some((element) => element.id === id))
    const element = design.store.find(id)
    if (!page || !element) return
    const [[, patch] = [id, fields]] = fittedPatches(design.store, page.id, [[id, fields]])
    design.store.applyChange({ ...updateElements(design.store, page.id, [id], patch), label }, 'undo')
  }
}

type Props = { editor: CanvasEditor }
const textsOf = ({ design }: CanvasEditor, fits: (element: CanvasElement) => boolean) =>
  design.store.pages.get().flatMap(({ elements }) => elements.filter(fits))

function SavedTexts({ editor }: Props) {
  useBrandTextAssetSync(() => textsOf(editor, isSavedText), createUpdate(editor))
  return null
}

function Facts({ editor }: Props) {
  useCompanyFieldSync(() => textsOf(editor, isFact), createUpdate(editor))
  return null
}

const idsOf = (pages: DesignPage[], fits: (element: CanvasElement) => boolean) =>
  pages.flatMap(({ elements }) => elements.filter(fits).map(({ id }) => id)).join()

/**
 * The texts of the open design follow their sources, also those that come later with pages of a template. Nobody has done that
 * by hand, so nobody's undo takes it back. A design without such texts asks for nothing.
 */
export function FollowSources({ editor }: Props) {
  const { pages } = editor.design.store
  const savedTexts = usePart(pages, (all) => idsOf(all, isSavedText))
  const facts = usePart(pages, (all) => idsOf(all, isFact))
  return (
    <>
      {savedTexts && <SavedTexts key={savedTexts} editor={editor} />}
      {facts && <Facts key={facts} editor={editor} />}
    </>
  )
}
