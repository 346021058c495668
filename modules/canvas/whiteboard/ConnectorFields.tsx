/*
 * Edits the chosen lines: their shape, the head at each end and their colour. Each control reads
 * one value for all the elements through sharedValue and writes a patch through useElementChange.
 * Both ends use the same component, Heads, which knows nothing of the connector's fields and
 * reaches them through the read and write functions it is given.
 */
import { sharedValue, useElementChange } from '~/modules/canvas/editor/inspector/useElementChange'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { type Arrowhead, arrowheads } from '~/shared/drawing/elements/connector/arrowheads'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { classes } from '~/shared/ui/classes'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { ArrowheadIcon } from './ArrowheadIcon'
import { strongColors, Swatches } from './Swatches'

/**
 * The record type asks for an entry for each Arrowhead, so a new kind does not compile until it is
 * named here. The texts are translated only at render, by t.
 */
const names: Record<Arrowhead, Text> = {
  none: text('editor:whiteboard.head.none', 'No head'),
  'line-arrow': text('editor:whiteboard.head.line', 'Open arrow'),
  'triangle-arrow': text('editor:whiteboard.head.triangle', 'Triangle'),
  'reversed-triangle': text('editor:whiteboard.head.reversed', 'Reversed triangle'),
  'circle-arrow': text('editor:whiteboard.head.circle', 'Circle'),
  'diamond-arrow': text('editor:whiteboard.head.diamond', 'Diamond'),
}

/**
 * read and write have to concern the same field, or the pressed button would not follow what a
 * click sets.
 */
type HeadsProps = {
  label: string
  elements: CanvasElement[]
  isStart: boolean
  read: (element: CanvasElement) => Arrowhead
  write: (kind: Arrowhead) => ElementPatch
}

function Heads({ label, elements, isStart, read, write }: HeadsProps) {
  const { t } = useTranslation('editor')
  // Nothing has been chosen at this point, so the patch is made with 'none' just to tell
  // useElementChange which field is meant. A click builds its own patch from the kind pressed.
  const { canChange, change } = useElementChange(elements, write('none'))
  const current = sharedValue(elements, read)
  return (
    <fieldset disabled={!canChange} className="min-w-0">
      <legend className="pb-1 text-xs text-muted-foreground">{label}</legend>
      <div className="grid grid-cols-6 gap-0.5 rounded-md bg-muted p-0.5">
        {arrowheads.map((kind) => (
          <button
            key={kind}
            type="button"
            aria-label={t(names[kind].key, names[kind].english)}
            title={t(names[kind].key, names[kind].english)}
            aria-pressed={kind === current}
            onClick={() => change(write(kind))}
            className={classes(
              'touch-target relative flex h-7 items-center justify-center rounded-sm',
              kind === current ? 'bg-raised text-foreground shadow-sm' : 'text-muted-foreground hover:text-foreground',
            )}
          >
            <ArrowheadIcon kind={kind} isStart={isStart} />
          </button>
        ))}
      </div>
    </fieldset>
  )
}

/**
 * "as const" keeps the values literal, so that words[value] below is checked against the keys of
 * words.
 */
const shapes = ['rounded', 'angled', 'straight'] as const

/** How a line goes, how it ends, and its colour. */
export function ConnectorFields({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { canChange, change } = useElementChange(elements, { connectorShape: 'rounded' })
  const words = {
    rounded: t('whiteboard.line.rounded', 'Rounded'),
    angled: t('whiteboard.line.angled', 'Angled'),
    straight: t('whiteboard.line.straight', 'Straight'),
  }
  // The defaults in the read functions stand for fields that are not stored: a connector without
  // any of them shows as Rounded, with no head at the start and a triangle at the end. They must
  // agree with how such a connector is drawn, or the wrong button would be marked. The colour is
  // read from stroke, while writing is left to the default of Swatches.
  return (
    <>
      <SegmentedRadioGroup
        label={t('whiteboard.line.shape', 'Line')}
        hideLabel
        size="sm"
        isWide
        options={shapes.map((value) => ({ value, label: words[value] }))}
        value={sharedValue(elements, ({ connectorShape = 'rounded' }) => connectorShape)}
        onChange={(connectorShape) => change({ connectorShape })}
        disabled={!canChange}
      />
      <Heads
        label={t('whiteboard.line.start', 'Start')}
        isStart
        elements={elements}
        read={({ connectorFromHead = 'none' }) => connectorFromHead}
        write={(connectorFromHead) => ({ connectorFromHead })}
      />
      <Heads
        label={t('whiteboard.line.end', 'End')}
        isStart={false}
        elements={elements}
        read={({ connectorToHead = 'triangle-arrow' }) => connectorToHead}
        write={(connectorToHead) => ({ connectorToHead })}
      />
      <Swatches
        label={t('whiteboard.color', 'Color')}
        elements={elements}
        swatches={strongColors}
        read={({ stroke = strongColors[0]?.color }) => stroke}
      />
    </>
  )
}
