import { Eraser } from 'lucide-react'
import { type PointerEvent, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { showToast } from '~/shared/ui/showToast'
import { RefineBar } from './RefineBar'
import type { RefineBrush } from './refineMask'
import { createRefineView, type RefineView } from './refineView'
import { createRefiningCanvas, loadForRefining, type RefiningCanvas } from './refiningCanvas'

type Props = {
  /** Addresses of the whole picture and of what was cut out of it. */
  picture: string
  cutOut: string
  /** Takes the refined picture; false where it could not be kept, nothing where the person would rather go on. */
  onApply: (picture: Blob) => Promise<boolean | undefined>
  onClose: () => void
}

const firstBrush: RefineBrush = { mode: 'erase', size: 40, softness: 12, strength: 1 }

const ground = '#1a1a2e'
const checks = 'repeating-conic-gradient(#c9ccd3 0 25%, #ffffff 0 50%) 0 0 / 16px 16px'

function NotLoaded({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation('editor')
  return (
    <div className="on-ink absolute inset-0 grid place-items-center" style={{ background: ground }}>
      <EmptyState
        size="panel"
        icon={Eraser}
        title={t('backgroundRefine.notLoaded', 'The image could not be loaded')}
        text={t('backgroundRefine.notLoadedText', 'Nothing has changed.')}
        actions={
          <Button size="sm" onClick={onRetry}>
            {t('picture.tryAgain', 'Try again')}
          </Button>
        }
      />
    </div>
  )
}

/** Loads both pictures onto the canvas. */
function useRefining(picture: string, cutOut: string, canvas: RefObject<HTMLCanvasElement | null>, view: RefineView) {
  const [refining, setRefining] = useState<RefiningCanvas>()
  const [attempt, setAttempt] = useState(0)
  const [hasFailed, setFailed] = useState(false)
  useEffect(() => {
    let isOver = false
    void Promise.all([picture, cutOut].map(loadForRefining)).then(
      ([whole, cut]) => {
        if (isOver || !canvas.current || !whole || !cut) return
        const made = createRefiningCanvas(canvas.current, whole, cut)
        view.open(made)
        setRefining(made)
      },
      (error: unknown) => {
        console.warn('[bg-refine]', error)
        if (!isOver) setFailed(true)
      },
    )
    return () => {
      isOver = true
    }
  }, [picture, cutOut, attempt, canvas, view])
  function retry(): void {
    setFailed(false)
    setAttempt(attempt + 1)
  }
  return { refining, hasFailed, retry }
}

/** Takes parts of a cut-out away by hand, or brings them back from the picture that it was cut from. */
export function BackgroundRefine({ picture, cutOut, onApply, onClose }: Props) {
  const { t } = useTranslation('editor')
  const canvas = useRef<HTMLCanvasElement>(null)
  const [stage, sheet, ring] = [
    useRef<HTMLDivElement>(null),
    useRef<HTMLDivElement>(null),
    useRef<HTMLDivElement>(null),
  ]
  const percent = useRef<HTMLSpanElement>(null)
  const [view] = useState(createRefineView)
  const { refining, hasFailed, retry } = useRefining(picture, cutOut, canvas, view)
  const [isBusy, setBusy] = useState(false)
  const [brush, setBrush] = useState(firstBrush)
  const [steps, setSteps] = useState({ done: 0, undone: 0 })
  const set = (part: Partial<RefineBrush>) => setBrush((now) => ({ ...now, ...part }))
  const resize = (factor: number) =>
    set({ size: Math.min(1000, Math.max(2, Math.round(brush.size * factor + Math.sign(factor - 1)))) })

  useLayoutEffect(() => {
    const [box, paper, circle, words] = [stage.current, sheet.current, ring.current, percent.current]
    if (!box || !paper || !circle || !words) return undefined
    return view.attach({ stage: box, sheet: paper, ring: circle, percent: words })
  }, [view, stage, sheet, ring])
  useLayoutEffect(() => view.setSize(brush.size), [view, brush.size])

  async function leave(): Promise<void> {
    const question = {
      title: t('backgroundRefine.discardTitle', 'Discard the strokes?'),
      text: t('backgroundRefine.discardText', 'The image stays as it was.'),
      action: t('backgroundRefine.discard', 'Discard'),
    }
    if (steps.done === 0 || (await askToConfirm(question))) onClose()
  }
  async function applyRefinements(): Promise<void> {
    if (!refining || isBusy) return
    setBusy(true)
    const isKept = await refining
      .export()
      .then(onApply)
      .catch((error: unknown) => {
        console.warn('[bg-refine]', error)
        return false
      })
    setBusy(false)
    if (isKept === undefined) return undefined
    if (isKept) return onClose()
    return showToast({
      id: 'refine',
      kind: 'error',
      title: t('backgroundRefine.failedToApplyRefinements', 'Failed to apply refinements'),
      text: t('backgroundRefine.strokesKept', 'Your strokes are still here.'),
      action: { label: t('picture.tryAgain', 'Try again'), onClick: () => void applyRefinements() },
    })
  }
  const step = (way: 'undo' | 'redo') => {
    refining?.[way]()
    if (refining) setSteps(refining.steps())
  }

  const press = useEffectEvent((event: KeyboardEvent) => {
    const { target, key, metaKey, ctrlKey, shiftKey } = event
    if (target instanceof Element && target.closest('[role="alertdialog"], [role="dialog"], input:not([type="range"])'))
      return
    const isCommand = metaKey || ctrlKey
    const acts: Record<string, () => unknown> = isCommand
      ? { z: () => step(shiftKey ? 'redo' : 'undo'), y: () => step('redo') }
      : {
          '[': () => resize(0.8),
          ']': () => resize(1.25),
          x: () => set({ mode: brush.mode === 'erase' ? 'restore' : 'erase' }),
          '+': () => view.zoomBy(1.25),
          '-': () => view.zoomBy(0.8),
          escape: leave,
        }
    const act = acts[key.toLowerCase()]
    // Whatever else the editor does with keys would happen unseen.
    if (act || !['Tab', 'Enter', ' ', 'Shift'].includes(key)) event.stopPropagation()
    if (!act) return
    event.preventDefault()
    void act()
  })
  useEffect(() => {
    window.addEventListener('keydown', press, true)
    return () => window.removeEventListener('keydown', press, true)
  }, [])

  const draw = {
    onPointerDown(event: PointerEvent<HTMLDivElement>) {
      if (!view.press(event)) return refining?.end(false)
      if (event.button === 0) refining?.begin(view.pointOf(event), brush)
      return undefined
    },
    onPointerMove(event: PointerEvent<HTMLDivElement>) {
      if (view.move(event)) return
      const way = event.nativeEvent.getCoalescedEvents?.() ?? []
      for (const one of way.length > 0 ? way : [event.nativeEvent]) refining?.moveTo(view.pointOf(one))
    },
    onPointerUp(event: PointerEvent<HTMLDivElement>) {
      view.release(event)
      refining?.end()
      if (refining) setSteps(refining.steps())
    },
    onPointerCancel(event: PointerEvent<HTMLDivElement>) {
      view.release(event)
      refining?.end(false)
    },
    onPointerLeave: view.leave,
  }
  return (
    <section
      aria-label={t('backgroundRefine.title', 'Refine the cut-out')}
      className="absolute inset-0 z-sticky overflow-hidden"
      style={{ background: ground }}
    >
      <div ref={stage} className="absolute inset-0 cursor-none touch-none overflow-hidden select-none" {...draw}>
        <div ref={sheet} className="absolute top-0 left-0 origin-top-left" style={{ background: checks }}>
          <canvas ref={canvas} className="block outline-1 outline-white/12" />
        </div>
        <div
          ref={ring}
          className="pointer-events-none absolute top-0 left-0 hidden rounded-full border border-white shadow-[0_0_0_1px_rgb(0_0_0/60%)]"
        />
      </div>
      {hasFailed && <NotLoaded onRetry={retry} />}
      <RefineBar
        {...{ brush, set, steps, step, view, percent, isBusy }}
        isReady={refining !== undefined}
        onCancel={leave}
        onApply={applyRefinements}
      />
    </section>
  )
}
