import { type PointerEvent, Suspense, useEffect, useRef, useState } from 'react'
import { LayersList } from '~/modules/photos/layers/LayersList'
import { type InspectorTab, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Tabs } from '~/shared/ui/Tabs'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { LayerProperties } from './LayerProperties'

const AdjustPanel = lazyPart(() => import('~/modules/photos/adjust/AdjustPanel').then((file) => file.AdjustPanel))

const smallest = 160
const most = 0.7
const usual = 420

/** What can be set of the chosen layer, and below it always the layers. */
export function PhotoInspector() {
  const { t } = useTranslation('photos')
  const isWide = useMatchMedia('(min-width: 1024px)')
  const column = useRef<HTMLDivElement>(null)
  const [height, setHeight] = useState<number>()
  const upper = useRef<HTMLDivElement>(null)
  const { tab, section } = usePhotoEditor()
  const current = useObservable(tab)
  const wanted = useObservable(section)
  // A mark in the list of layers leads to its part of the column.
  useEffect(() => {
    if (!wanted) return
    upper.current?.querySelector(`[data-section="${wanted}"]`)?.scrollIntoView({ block: 'start' })
    section.set(undefined)
  }, [wanted, section])
  const within = (value: number) =>
    Math.max(smallest, Math.min((column.current?.clientHeight ?? 0) * most, Math.round(value)))

  const drag = (event: PointerEvent<HTMLElement>) => {
    const grip = event.currentTarget
    grip.setPointerCapture(event.pointerId)
    const bottom = column.current?.getBoundingClientRect().bottom ?? 0
    const dragging = new AbortController()
    const { signal } = dragging
    grip.addEventListener(
      'pointermove',
      ({ clientY }: globalThis.PointerEvent) => setHeight(within(bottom - clientY)),
      { signal },
    )
    grip.addEventListener('lostpointercapture', () => dragging.abort(), { signal })
  }
  if (!isWide) return <LayerProperties />
  const showTab = (next: InspectorTab) => tab.set(next)
  return (
    <div ref={column} className="flex h-full flex-col">
      <div className="shrink-0 px-4">
        <Tabs
          label={t('editor:inspector.label', 'Properties')}
          value={current}
          onChange={showTab}
          tabs={[
            { value: 'properties', label: t('editor:inspector.label', 'Properties') },
            { value: 'adjust', label: t('adjust.title', 'Adjust') },
          ]}
        />
      </div>
      <div ref={upper} className="min-h-0 flex-1 overflow-y-auto">
        <Suspense>{current === 'adjust' ? <AdjustPanel /> : <LayerProperties />}</Suspense>
      </div>
      <div
        // A line of its own kind can't hold the grip.
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="separator"
        aria-orientation="horizontal"
        aria-label={t('layersHeight', 'Height of the layers')}
        aria-valuenow={height ?? usual}
        aria-valuemin={smallest}
        // A separator that can be moved is a control.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        tabIndex={0}
        onPointerDown={drag}
        onKeyDown={(event) => {
          const step = { ArrowUp: 24, ArrowDown: -24 }[event.key]
          if (!step) return
          // The chosen layer stays where it is.
          event.preventDefault()
          setHeight(within((height ?? usual) + step))
        }}
        className="flex h-2 shrink-0 cursor-row-resize touch-none items-start justify-center border-t"
      >
        <span className="-mt-0.5 h-1 w-8 rounded-full bg-border" />
      </div>
      <div className="flex shrink-0 flex-col" style={{ height: height ?? usual, maxHeight: '70%' }}>
        <LayersList />
      </div>
    </div>
  )
}
