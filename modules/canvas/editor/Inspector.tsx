/*
 * Picks the sections that suit the current choice and draws them one under the other. The tool,
 * the selection, the open tab and the kind of design are first reduced to a single subject, `of`;
 * sections registered for that subject are then narrowed by kind of canvas, by their own test and
 * by the beginner mode. The tab a person chose is kept as state, while what is really open is
 * worked out anew with each drawing. Every section has its own error boundary, so a broken one
 * leaves the rest usable.
 */
import { Suspense, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useExperienceMode } from '~/modules/canvas/experience/useExperienceMode'
import { usePart } from '~/shared/editor/observable'
import { inFiles } from '~/shared/editor/frame/editorPanel'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { useCanvasEditor, useSelectedElements } from './CanvasEditorContext'
import type { InspectorSectionPart } from './inspector/inspectorSections'

/**
 * The descriptions are loaded eagerly because the choice below needs them all at once. A new file
 * in the folder that ends in `.section.ts` takes part without being listed anywhere.
 */
const sections = inFiles(
  import.meta.glob<{ default: InspectorSectionPart }>('./inspector/*.section.ts', { eager: true }),
)

/** Few people write rules. */
const atOnce = sections.filter(({ of }) => of !== 'rules')

/**
 * While one of these tools is active, the line sections show, whatever is selected.
 */
const drawingLines = new Set(['pencil', 'pen', 'line', 'arrow'])

/** What can be set of the chosen elements, or of the page while there are none. */
export function Inspector() {
  const { t } = useTranslation('editor')
  const [tab, setTab] = useState<'elements' | 'motion' | 'rules'>('elements')
  const elements = useSelectedElements()
  const { design, effectiveProjectType, isGuest, isWhiteboard, isOpenCanvas } = useCanvasEditor()
  const { state } = design
  const isQuick = useExperienceMode().isBeginner && !isWhiteboard
  const tool = usePart(state, (now) => now.tool)
  const isShaping = usePart(state, ({ shaping }) => shaping !== undefined)
  const isCellAsked = usePart(state, ({ cell }) => cell !== undefined)
  // State set during drawing makes React start this component over before its children are drawn,
  // so the old tab is never seen. The test on `tab` ends the repetition.
  if (isCellAsked && tab !== 'elements') setTab('elements')
  // Seen with the eyes of those who use it, a template has no author.
  const setsRules = effectiveProjectType === 'template' && !design.isReadOnly && !isGuest && !isWhiteboard
  const hasElements = elements.length > 0
  const canMove = hasElements && !isOpenCanvas && !isQuick
  // `tab` itself is left alone. With 'motion' chosen and the selection emptied, `open` is
  // 'elements'; once something movable is selected again, 'motion' is back.
  const open = (tab === 'rules' && !setsRules) || (tab === 'motion' && !canMove) ? 'elements' : tab
  // A point being shaped goes before everything else here. The page stands in only for an empty
  // 'elements' tab, so rules can be set with nothing selected.
  const chosen = isShaping ? 'point' : !hasElements && open === 'elements' ? 'page' : open
  const of = drawingLines.has(tool) ? 'line' : chosen
  // A section that names no `on` counts as 'design' and is left out on a whiteboard; 'whiteboard'
  // is the reverse, and 'everything' passes on both. A section without `fits` suits any selection.
  const fitting = sections.filter(
    ({ of: subject, on = 'design', fits }) =>
      subject === of && (on === 'everything' || (on === 'whiteboard') === isWhiteboard) && (fits?.(elements) ?? true),
  )
  const basic = fitting.filter(({ isBasic }) => isBasic)
  // Elements of several kinds have nothing basic in common, and the panel is never empty.
  const shown = isQuick && basic.length > 0 ? basic : fitting
  // All together, and before they are needed: a choice is answered at once.
  useEffect(() => whenAtRest(() => atOnce.forEach(({ Content }) => Content.preload()), 300), [])
  return (
    <>
      {of === chosen && !isShaping && !isWhiteboard && (setsRules || canMove) && (
        <div className="px-4 pt-3">
          <Tabs
            variant="segmented"
            label={t('inspector.tabs', 'What to set')}
            value={open}
            onChange={setTab}
            tabs={[
              { value: 'elements', label: t('inspector.design', 'Design') },
              ...(canMove ? [{ value: 'motion' as const, label: t('inspector.animate', 'Animate') }] : []),
              ...(setsRules ? [{ value: 'rules' as const, label: t('inspector.rules', 'Rules') }] : []),
            ]}
          />
        </div>
      )}
      <Suspense fallback={<Skeleton rows={6} size="panel" />}>
        {shown.map(({ of, order, Content }) => (
          <SectionErrorBoundary key={`${of} ${order}`}>
            <Content elements={elements} />
          </SectionErrorBoundary>
        ))}
      </Suspense>
    </>
  )
}
