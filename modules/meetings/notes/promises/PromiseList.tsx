import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SpeakerTurn } from '~/packages/core/meetings/recording'
import { clockText } from '~/shared/recording/clockText'
import type { StoredActionItem } from '~/packages/core/meetings/actionItem'
import { placeOfItem } from '~/modules/meetings/notes/recordings'
import { PromiseRow } from './PromiseRow'

type Props = {
  recordingId: string
  recordingTitle: string
  items: readonly StoredActionItem[]
  turns: readonly SpeakerTurn[] | null
  onPlace: (seconds: number) => void
  /** Absent for those who may only read. */
  onChange: ((item: string, changes: Partial<StoredActionItem>) => void) | undefined
}

/** What came of a talk. Each line leads to its sentence. */
export function PromiseList({ recordingId, recordingTitle, items, turns, onPlace, onChange }: Props) {
  const { t } = useTranslation('notes')
  // What is ticked off goes to the end on the next visit, not under the pointer.
  const [kept] = useState(() => new Set(items.filter(({ completed }) => completed).map(({ id }) => id)))
  const decisions = items.filter(({ type }) => type === 'decision')
  const promises = items
    .filter(({ type }) => type !== 'decision')
    .toSorted((one, other) => Number(kept.has(one.id)) - Number(kept.has(other.id)))
  const done = promises.filter(({ completed }) => completed).length
  return (
    <>
      {decisions.length > 0 && (
        <section aria-labelledby="decisions" className="border-b pb-3">
          <h2 id="decisions" className="px-5 pt-4 pb-1 text-sm font-semibold">
            {t('decisions', 'Decisions')}{' '}
            <span className="tnum font-normal text-muted-foreground">{decisions.length}</span>
          </h2>
          <ul>
            {decisions.map((item) => {
              const place = placeOfItem(item, turns)
              return (
                <li key={item.id}>
                  <button
                    type="button"
                    disabled={place === undefined}
                    onClick={() => place !== undefined && onPlace(place)}
                    className="ring-inset-focus flex w-full gap-3 px-5 py-1.5 text-start text-sm enabled:hover:bg-hover"
                  >
                    <span className="min-w-0 flex-1 wrap-anywhere">{item.text}</span>
                    <span className="tnum text-muted-foreground">{place !== undefined && clockText(place * 1000)}</span>
                  </button>
                </li>
              )
            })}
          </ul>
        </section>
      )}
      {promises.length > 0 && (
        <section aria-labelledby="promises">
          <h2 id="promises" className="px-5 pt-4 pb-1 text-sm font-semibold">
            {t('promises', 'Promises')}{' '}
            <span className="tnum font-normal text-muted-foreground">
              {t('keptOf', '{{done}} of {{all}} kept', { done, all: promises.length })}
            </span>
          </h2>
          <ul>
            {promises.map((item) => {
              const place = placeOfItem(item, turns)
              return (
                <PromiseRow
                  key={item.id}
                  item={item}
                  recordingId={recordingId}
                  recordingTitle={recordingTitle}
                  onOpen={place === undefined ? undefined : () => onPlace(place)}
                  onChange={onChange && ((changes) => onChange(item.id, changes))}
                />
              )
            })}
          </ul>
        </section>
      )}
    </>
  )
}
