/*
 * The panel above the recorder bar, with tabs for the words, the promises and, if there is a
 * client, the session. RecorderPanel itself holds only the chosen view. Words, Promises and
 * SessionPanel are mounted one at a time and read what they show straight from the recorder state,
 * so nothing has to be passed down and a change of tab loses nothing of the recording.
 */
import { CircleCheck, Gavel, type LucideIcon, Redo2, X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import type { LiveActionItem } from '~/packages/core/meetings/actionItem'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Tabs } from '~/shared/ui/Tabs'
import { SessionPanel } from './SessionPanel'

type View = 'words' | 'promises' | 'session'

/** What is said and promised, while people still talk. */
export function RecorderPanel({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('notes')
  // Without a recording or without items this is 0, which the tab turns into undefined so that it
  // gets no count at all.
  const count = useRecorder(({ about }) => about?.items.length ?? 0)
  const isSession = useRecorder(({ about }) => about?.client !== undefined)
  const [view, setView] = useState<View>('words')
  return (
    <section
      aria-label={t('live', 'What is said')}
      aria-live="off"
      className="pointer-events-auto flex max-h-[min(24rem,50dvh)] w-full max-w-100 animate-pop flex-col rounded-lg border bg-popover text-popover-foreground shadow-md"
    >
      <header className="flex shrink-0 items-center gap-2 px-3 pt-2">
        <div className="min-w-0 flex-1">
          <Tabs<View>
            variant="segmented"
            label={t('live', 'What is said')}
            value={view}
            onChange={setView}
            tabs={[
              { value: 'words', label: t('words', 'Words') },
              { value: 'promises', label: t('promises', 'Promises'), count: count || undefined },
              ...(isSession ? [{ value: 'session' as const, label: t('session', 'Session') }] : []),
            ]}
          />
        </div>
        <IconButton icon={X} size="sm" label={t('hideWords', 'Hide what is said')} onClick={onClose} />
      </header>
      {view === 'words' && <Words />}
      {view === 'promises' && <Promises />}
      {view === 'session' && <SessionPanel />}
    </section>
  )
}

const none = 'px-4 py-6 text-center text-sm text-muted-foreground'
/**
 * Limits what is drawn, so that a long talk does not make the page ever heavier. With 200 pieces
 * the list begins at the 141st; with fewer than 60 all are shown. The pieces themselves stay in
 * the recorder state.
 */
const shown = 60

function Words() {
  const { t } = useTranslation('notes')
  const pieces = useRecorder(({ about }) => about?.pieces)
  const partial = useRecorder((recorder) => recorder.partial)
  const hasWords = useRecorder((recorder) => recorder.hasWords)
  const end = useRef<HTMLDivElement>(null)
  // Browsers answer with a promise, which an effect must not.
  useEffect(() => {
    // Runs after each change of pieces or partial. With nearest the view moves only as far as
    // needed, and not at all if the end is already visible. While the placeholder is shown there
    // is no end element, hence the question mark.
    end.current?.scrollIntoView({ block: 'nearest' })
  }, [pieces, partial])
  // A first partial is enough to replace the placeholder, even before there is a piece. The
  // placeholder itself depends on hasWords, so that people do not wait for words that this browser
  // cannot give.
  if (!pieces?.length && !partial)
    return (
      <p className={none}>
        {hasWords
          ? t('wordsCome', 'What is said appears here')
          : t('noWords', 'This browser can’t write down what is said. The sound is recorded all the same')}
      </p>
    )
  // The tabIndex lets people reach and scroll the log with the keyboard. The key joins start and
  // text length: a piece that starts at 12 and has 30 characters gets "12 30", so two pieces with
  // the same start stay apart as long as their lengths differ.
  return (
    <div
      {...{ tabIndex: 0 }}
      role="log"
      aria-label={t('words', 'Words')}
      className="ring-inset-focus grid gap-1.5 overflow-y-auto px-4 py-3 text-base"
    >
      {pieces?.slice(-shown).map(({ text, start }) => (
        <p key={`${start} ${text.length}`}>{text}</p>
      ))}
      {partial && <p className="text-muted-foreground">{partial}</p>}
      <div ref={end} />
    </div>
  )
}

/**
 * Typed as a Record over the item types, so a type added to LiveActionItem does not compile until
 * it has an icon here.
 */
const icons: Record<LiveActionItem['type'], LucideIcon> = { task: CircleCheck, 'follow-up': Redo2, decision: Gavel }

function Promises() {
  const { t } = useTranslation('notes')
  const items = useRecorder(({ about }) => about?.items)
  if (!items?.length) return <p className={none}>{t('promisesCome', 'What people promise and decide appears here')}</p>
  return (
    <ul className="grid gap-2 overflow-y-auto px-4 py-3 text-sm">
      {items.map(({ id, text, type, assignee }) => {
        // The capital letter matters: JSX would take a small name for an HTML element.
        const Icon = icons[type]
        return (
          <li key={id} className="flex gap-2">
            <Icon size={16} aria-hidden className="mt-0.5 shrink-0 text-purple-text" />
            <span className="min-w-0">
              {text}
              {assignee && <span className="block text-xs text-muted-foreground">{assignee}</span>}
            </span>
          </li>
        )
      })}
    </ul>
  )
}
