/*
 * Puts a note beside each text on the open page whose words break the rules set for it. Rendering
 * settles which texts have a problem and what their notes say. A layout effect then places the
 * notes by writing transforms straight to the nodes, at once and whenever the view calls back, so
 * a camera move needs no render. The two halves meet in `data-problem`, which carries the
 * element's id.
 */
import { useLayoutEffect, useMemo, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { CanvasElement } from '~/shared/drawing/page/element'
import {
  type TextConstraints,
  textConstraintsToPermissions,
  type TextProblem,
  textProblem,
} from '~/packages/core/templates/rules/textRules'
import type { DesignRules } from '~/shared/drawing/permissions/designPermissions'
import { useObservable, usePart } from '~/shared/editor/observable'
import { type TextSources, useTextSources } from '~/modules/canvas/text/useTextSources'
import { frameOf, pointOf } from './selectionShape'

/** The texts that have rules about their words, by their ids. */
function constraintsIn({ element_permissions = {} }: DesignRules): Map<string, TextConstraints> {
  const all = Object.entries(element_permissions).map(
    ([id, entry]) => [id, textConstraintsToPermissions(entry)] as const,
  )
  // Texts that may hold anything and have no check for profanities drop out here, so an empty map
  // means there is nothing to check, and the component then skips the page lookup.
  return new Map(
    all.filter(([, { contentType, preventProfanities }]) => contentType !== 'any-text' || preventProfanities),
  )
}

/**
 * The last answer for each element, held by the identity of the element object. An element changed
 * in place, with the same rules and words, would keep its old answer.
 */
const known = new WeakMap<CanvasElement, { rules: TextConstraints; words?: TextSources; problem?: TextProblem }>()

function problemOf(element: CanvasElement, rules: TextConstraints, words: TextSources): TextProblem | undefined {
  const before = known.get(element)
  if (before?.rules === rules && before.words === words) return before.problem
  const { text = '' } = element
  // The element's own rules come first, and `words` is asked only when they find nothing.
  const problem = element.type === 'text' ? (textProblem(text, rules) ?? words.problemOf(text, rules)) : undefined
  known.set(element, { rules, words, problem })
  return problem
}

/**
 * One shared map, so that the hooks below get the same object on each render for an author.
 */
const none = new Map<string, TextConstraints>()

/** Beside each text whose words are not what its template wants there: why. The words stay as they were typed. */
export function TextProblems({ view }: { view: StageView }) {
  const { t } = useTranslation('rules')
  const { design } = view
  const metadata = useObservable(design.metadata)
  const viewMode = useObservable(design.viewMode)
  const pageId = usePart(design.state, (now) => now.pageId)
  // The value goes unused: this subscription brings the render in which `store.page` is read
  // afresh.
  useObservable(design.store.pages)
  const isAuthor = design.isReadOnly || (viewMode ?? design.projectType) === 'template'
  const constraints = useMemo(() => (isAuthor ? none : constraintsIn(metadata)), [isAuthor, metadata])
  const words = useTextSources(constraints)
  const isFree = constraints.size === 0
  const page = isFree ? undefined : design.store.page(pageId)
  const problems = (page?.elements ?? []).flatMap((element) => {
    const rules = constraints.get(element.id)
    const problem = rules && problemOf(element, rules, words)
    return problem ? [{ id: element.id, problem }] : []
  })
  const root = useRef<HTMLDivElement>(null)
  const shown = problems.map(({ id }) => id).join()
  useLayoutEffect(() => {
    if (!shown) return undefined
    const place = () => {
      for (const node of root.current?.querySelectorAll<HTMLElement>('[data-problem]') ?? []) {
        const frame = frameOf(view, node.dataset.problem ?? '')
        if (!frame) continue
        // Beside the text, so that it covers no other; where there is no room, below it.
        const end = pointOf(frame, { x: 1, y: 0.5 })
        // With the edge at 900 and a note 150 wide, 1070 is needed: a viewport of 1100 has room,
        // one of 1000 sends the note below.
        const hasRoom = end.x + node.offsetWidth + 20 < view.design.camera.viewportWidth
        const { x, y } = hasRoom ? end : pointOf(frame, { x: 0, y: 1 })
        node.style.transform = hasRoom
          ? `translate(${Math.round(x) + 12}px, ${Math.round(y)}px) translateY(-50%)`
          : `translate(${Math.max(8, Math.round(x))}px, ${Math.round(y) + 8}px)`
      }
    }
    place()
    return view.onFrame(place)
  }, [shown, view])
  return (
    <div ref={root}>
      {problems.map(({ id, problem: { key, english, values } }) => (
        <output
          key={id}
          data-problem={id}
          className="absolute top-0 left-0 max-w-72 rounded-md border bg-popover px-2 py-1 text-xs font-medium text-red-text shadow-md"
        >
          {t(key, english, values ?? {})}
        </output>
      ))}
    </div>
  )
}
