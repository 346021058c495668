/*
 * Lists the captions and lets one at a time be corrected. Words and times reach the film by
 * different ways: words go in with each change through `runLive` and are settled when the field
 * loses focus, while times wait in local state until all rows fit together. `edited` lays those
 * waiting times over the stored rows, and is what gets shown, checked and finally applied.
 */
import { memo, useCallback, useMemo, useState } from 'react'
import type { VideoClip } from '~/modules/videos/model/film'
import { formatMinutesSeconds } from '~/modules/videos/model/timecode'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useShownTime } from '~/modules/videos/screen/useShownTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { classes } from '~/shared/ui/classes'
import { NumberField } from '~/shared/ui/NumberField'
import { Textarea } from '~/shared/ui/Textarea'
import { editCaptions, rowsOf } from './captionCommands'
import { type CaptionRow, validateCaptionRows } from './captionRows'

/**
 * Either side may wait alone; the other then comes from the stored row.
 */
type Times = Partial<Pick<CaptionRow, 'startTime' | 'endTime'>>
type RowProps = { row: CaptionRow; isOpen: boolean; isNow: boolean; error?: Text; onOpen: (row: CaptionRow) => void }

/**
 * `memo` helps only while the props stay the same, so `row` has to keep its identity and `onOpen`
 * must not be created anew on each render.
 */
const Row = memo(function Row({ row, isOpen, isNow, error, onOpen }: RowProps) {
  const { t } = useTranslation('videos')
  return (
    <button
      type="button"
      aria-expanded={isOpen}
      onClick={() => onOpen(row)}
      className={classes(
        'grid min-h-9 w-full grid-cols-[2.75rem_1fr] items-baseline px-4 py-2 text-start text-sm hover:bg-hover',
        isNow && 'bg-primary-soft',
      )}
    >
      <span className="tnum text-xs text-muted-foreground">{formatMinutesSeconds(row.startTime)}</span>
      <span className="wrap-anywhere">{row.text}</span>
      {error && <span className="col-start-2 text-xs text-red-text">{t(error.key, error.english)}</span>}
    </button>
  )
})

/** All captions in their order. One of them is open to be corrected. */
export function CaptionList({ clips }: { clips: VideoClip[] }) {
  const { t } = useTranslation('videos')
  const { content, player, run, runLive, settle } = useFilmEditor()
  // A row is lit from its start up to, but not including, its end. Where one caption ends at 2000
  // ms and the next begins there, only the next is lit at 2000.
  const time = useShownTime()
  const [openId, setOpenId] = useState<string>()
  /** Times that don't fit yet. They stay here until they do. */
  const [times, setTimes] = useState<Record<string, Times>>({})
  const rows = useMemo(() => rowsOf(clips), [clips])
  // A row without waiting times is passed on as the same object, which lets its `Row` skip drawing
  // while the film plays.
  const edited = rows.map((row) => (times[row.clipId] ? { ...row, ...times[row.clipId] } : row))
  // Errors are keyed by the position in `edited`, so the list below must be drawn in that same
  // order.
  const { errors } = validateCaptionRows(edited)

  const apply = () => {
    // One error in any row holds back the times of all rows. Nothing typed is lost, because
    // `times` is cleared only after they were applied.
    if (errors.size > 0) return
    run(editCaptions(content.get(), edited))
    setTimes({})
  }
  const write = (row: CaptionRow, text: string) => {
    // The stored row is used and not the `row` passed in, which may carry waiting times: typing
    // words would otherwise write unchecked times into the film.
    const stored = rows.find(({ clipId }) => clipId === row.clipId)
    if (stored) runLive(editCaptions(content.get(), [{ ...stored, text }]))
  }
  /** Always the same function, so that a film that plays draws two rows anew and not a thousand. */
  const open = useCallback(
    ({ clipId, startTime }: CaptionRow) => {
      // A click on the open row closes it. The player is paused and moved either way.
      setOpenId((now) => (clipId === now ? undefined : clipId))
      // At 25 frames a second the seek below adds 40 ms. A caption from 1010 ms is then sought at
      // 1050, in the frame that began at 1040 and so lies after its start.
      player.pause()
      // The frame in which it begins may have begun before it.
      player.seek(startTime + 1000 / content.get().frameRate)
    },
    [content, player],
  )
  return (
    <ul aria-label={t('panels.captions', 'Captions')} className="min-h-0 flex-1 overflow-y-auto pb-4">
      {edited.map((row, index) => {
        const isOpen = row.clipId === openId
        const error = errors.get(index)
        // The field shows seconds and the row holds milliseconds. Rounding removes what
        // multiplying leaves behind: 1.005 times 1000 is a little less than 1005. An emptied field
        // gives null and keeps the last time, and the inner spread keeps a waiting time of the
        // other side.
        const field = (side: 'startTime' | 'endTime', label: string) => (
          <NumberField
            label={label}
            inset
            size="sm"
            unit=" s"
            step={0.1}
            value={row[side] / 1000}
            onChange={(value) =>
              value !== null &&
              setTimes((now) => ({ ...now, [row.clipId]: { ...now[row.clipId], [side]: Math.round(value * 1000) } }))
            }
            onCommit={apply}
          />
        )
        // The browser may skip rows out of sight. The 36 px stand for their height until they are
        // first drawn, matching the least height of a closed row.
        return (
          <li key={row.clipId} className="[contain-intrinsic-size:auto_36px] [content-visibility:auto]">
            <Row
              row={row}
              isOpen={isOpen}
              isNow={row.startTime <= time && time < row.endTime}
              error={error}
              onOpen={open}
            />
            {isOpen && (
              <div className="grid gap-2 border-b px-4 pt-1 pb-3">
                <Textarea
                  label={t('text.words', 'Words')}
                  hideLabel
                  rows={2}
                  maxLength={500}
                  value={row.text}
                  onChange={(words) => write(row, words)}
                  onBlur={settle}
                />
                <div className="grid grid-cols-2 gap-2">
                  {field('startTime', t('captions.from', 'From'))}
                  {field('endTime', t('captions.to', 'To'))}
                </div>
              </div>
            )}
          </li>
        )
      })}
    </ul>
  )
}
