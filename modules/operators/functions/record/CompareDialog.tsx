/*
 * Lets an operator pick two versions of a function and read the difference line by line.
 * `CompareDialog` holds the chosen pair, which feeds `comparisonQuery`; the resulting lines go to
 * `ComparedLines`. That part draws just the rows near the visible area and can jump from one run
 * of changes to the next. Both the drawing and the jumping compute positions from `rowHeight`, so
 * every row must have exactly that height.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import type { DiffPiece } from '~/packages/core/documents/diffPieces'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { Select } from '~/shared/ui/Select'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { comparisonQuery } from './fetchVersionSource'

/**
 * `start` only sets the first pair; later choices live in the dialog's own state.
 */
type Props = { slug: string; versions: number[]; start: [older: number, newer: number]; onClose: () => void }

/** Two versions of a function, line by line. */
export function CompareDialog({ slug, versions, start, onClose }: Props) {
  const { t } = useTranslation('rollout')
  // The pair is one value, so each select replaces its own half and carries the other over.
  // Nothing forces the first to be the lower number.
  const [[older, newer], setPair] = useState(start)
  // The selects work with strings, hence `String` here and `Number` when a choice comes back.
  const options = versions.map((version) => ({
    value: String(version),
    label: t('versions.one', 'Version {{version}}', { version }),
  }))
  return (
    <Dialog
      size="xl"
      title={t('versions.compareTitle', 'Compare versions of {{name}}', { name: slug })}
      onClose={onClose}
    >
      <div className="mb-3 grid grid-cols-2 gap-3">
        <Select
          label={t('versions.older', 'From')}
          options={options}
          value={String(older)}
          onChange={(value) => setPair([Number(value), newer])}
        />
        <Select
          label={t('versions.newer', 'To')}
          options={options}
          value={String(newer)}
          onChange={(value) => setPair([older, Number(value)])}
        />
      </div>
      <QueryView
        query={useQuery(comparisonQuery(slug, older, newer))}
        errorTitle={t('versions.notCompared', 'These versions could not be compared')}
      >
        {(lines) => <ComparedLines key={`${older} ${newer}`} lines={lines} />}
      </QueryView>
    </Dialog>
  )
}

/**
 * In pixels, and equal to the `h-5` class of a row at the usual root font size. If one changes
 * alone, the drawn rows and the jumps drift away from the real lines.
 */
const rowHeight = 20
/**
 * Both this and `marks` are looked up by the `op` of a line, so a new kind of piece needs an entry
 * in each.
 */
const looks = { equal: '', removed: 'bg-red-soft text-red-text', added: 'bg-green-soft text-green-text' }
const marks = { equal: ' ', removed: '−', added: '+' }

/** Where each run of changed lines begins. */
const changesIn = (lines: DiffPiece[]) =>
  lines.flatMap(({ op }, index) => (op !== 'equal' && (lines[index - 1]?.op ?? 'equal') === 'equal' ? [index] : []))

/**
 * The caller keys this by the pair of versions, so another choice mounts it anew and does not
 * inherit the scroll position of the last comparison.
 */
function ComparedLines({ lines }: { lines: DiffPiece[] }) {
  const { t } = useTranslation('rollout')
  const scroller = useRef<HTMLDivElement>(null)
  // Called before the early return below, as hooks must run in the same order on every render.
  const { first, end, style } = useRowsInView({ scroller, count: lines.length, rowHeight })
  const changes = changesIn(lines)
  if (changes.length === 0)
    return (
      <p className="text-sm text-muted-foreground">
        {t(
          'versions.equal',
          'The files of the function are the same. Only what it shares with the server has changed.',
        )}
      </p>
    )
  const showNext = () => {
    const box = scroller.current
    if (!box) return
    // Lines of context left above a change after a jump.
    const above = 3
    // The line the last jump aimed at, worked out from the scroll position, so scrolling by hand
    // moves the starting point too. At 140 pixels it is 7 + 3 = 10.
    const seen = Math.round(box.scrollTop / rowHeight) + above
    // With changes at 10 and 42, a reader at 10 goes to 42, and from 42 back to the first.
    const next = changes.find((index) => index > seen) ?? changes[0] ?? 0
    box.scrollTo({ top: Math.max(0, next - above) * rowHeight })
  }
  return (
    <>
      <div className="mb-2 flex items-center gap-3 text-sm">
        <span className="flex-1 text-muted-foreground">
          {t('versions.counted', '{{removed}} lines removed, {{added}} added', {
            removed: lines.filter(({ op }) => op === 'removed').length,
            added: lines.filter(({ op }) => op === 'added').length,
          })}
        </span>
        <Button size="sm" onClick={showNext}>
          {t('versions.next', 'Next change')}
        </Button>
      </div>
      <ScrollRegion ref={scroller} className="h-[55vh] overflow-auto rounded-md border font-mono text-xs leading-5">
        <div dir="ltr" style={style} className="w-max min-w-full">
          {lines.slice(first, end).map(({ op, left, right }, index) => (
            <div key={first + index} className={classes('flex h-5 whitespace-pre', looks[op])}>
              <span className="tnum w-12 shrink-0 pe-2 text-end text-muted-foreground">{left?.n}</span>
              <span className="tnum w-12 shrink-0 pe-2 text-end text-muted-foreground">{right?.n}</span>
              <span className="w-4 shrink-0">{marks[op]}</span>
              <span className="pe-4">{(left ?? right)?.text}</span>
            </div>
          ))}
        </div>
      </ScrollRegion>
    </>
  )
}
