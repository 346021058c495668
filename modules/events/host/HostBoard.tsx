import { Check, Plus, Shuffle, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { type EventPoll, type EventWords, hasGoal } from '~/packages/core/events/socialEvents'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { type TeamBoard, useModeration } from './eventsData'
import { NewPollDialog } from './NewPollDialog'

type Props = { board: TeamBoard; canEdit: boolean }

/**
 * What guests say and choose, as far as it is on. The host asks and tidies up here, and reads how earlier polls went. Afterwards
 * only what there was stands here.
 */
export function HostBoard({ board, canEdit }: Props) {
  const { t } = useTranslation('social')
  const { features, settings, status, polls, questions, guestbook, testimonials } = board
  const words = { eventId: board.id, canEdit }
  const isLive = status === 'live'
  const earlier = polls.filter(({ id }) => !isLive || (features.polls && id !== board.poll?.id))
  return (
    <>
      {features.photo_battles && (isLive || board.pair) && <Pair board={board} canEdit={canEdit} />}
      {isLive && features.polls && <Poll board={board} canEdit={canEdit} />}
      {earlier.map((poll) => (
        <Card key={poll.id} title={t('poll', 'Poll')}>
          <PollResult poll={poll} />
        </Card>
      ))}
      {features.qa && (isLive || questions.length > 0) && (
        <WordsCard {...words} canAnswer title={t('questions', 'Questions')} words={questions} />
      )}
      {features.guestbook && (isLive || guestbook.length > 0) && (
        <WordsCard {...words} title={t('guestbook', 'Guestbook')} words={guestbook} />
      )}
      {hasGoal(settings, 'testimonials') && (isLive || testimonials.length > 0) && (
        <WordsCard {...words} title={t('testimonials', 'What guests say')} words={testimonials} />
      )}
    </>
  )
}

const shareOf = (votes: number[], at: number) => {
  const total = votes.reduce((sum, count) => sum + count, 0)
  return total > 0 ? (votes[at] ?? 0) / total : 0
}

function Pair({ board, canEdit }: Props) {
  const { t, i18n } = useTranslation('social')
  const { newPair } = useModeration(board.id)
  const { pair, status } = board
  const { getUrl } = useBatchSignedUrls(pair?.photos.map(({ small_url }) => small_url) ?? [], 'event-media')
  return (
    <Card
      title={t('whichOne', 'Which one?')}
      actions={
        canEdit &&
        status === 'live' && (
          <IconButton
            size="sm"
            icon={Shuffle}
            label={t('newPair', 'Two other photos')}
            loading={newPair.isPending}
            onClick={() => newPair.mutate()}
          />
        )
      }
    >
      <div className="grid grid-cols-2 gap-2 px-4 pb-4 text-sm">
        {pair?.photos.map(({ id, small_url, author_name }, at) => (
          <figure key={id} className="min-w-0">
            <img
              src={getUrl(small_url) ?? undefined}
              alt={author_name ?? ''}
              className="aspect-[5/4] w-full rounded-md bg-muted object-cover"
            />
            <figcaption className="tnum mt-1 font-semibold">
              {shareOf(pair.votes, at).toLocaleString(i18n.language, { style: 'percent' })}
            </figcaption>
          </figure>
        )) ?? (
          <p className="col-span-2 text-muted-foreground">{t('pairNeedsTwo', 'It starts with the second photo.')}</p>
        )}
      </div>
    </Card>
  )
}

/** What was asked, and how often each answer was chosen. */
function PollResult({ poll }: { poll: EventPoll }) {
  const { i18n } = useTranslation('social')
  return (
    <div className="grid gap-3 px-4 pb-4 text-sm">
      <p className="font-medium">{poll.text}</p>
      {poll.options.map((option, at) => (
        <div key={option} className="grid gap-1">
          <p className="flex gap-2">
            <span className="min-w-0 flex-1">{option}</span>
            <span className="tnum font-semibold">{(poll.votes[at] ?? 0).toLocaleString(i18n.language)}</span>
          </p>
          <Progress label={option} value={shareOf(poll.votes, at)} />
        </div>
      ))}
    </div>
  )
}

function Poll({ board, canEdit }: Props) {
  const { t } = useTranslation('social')
  const { answer } = useModeration(board.id)
  const [isAsking, setAsking] = useState(false)
  const { poll, status } = board
  return (
    <Card
      title={t('poll', 'Poll')}
      actions={
        canEdit &&
        status === 'live' && (
          <>
            {poll && (
              <IconButton
                size="sm"
                icon={Check}
                label={t('endPoll', 'End the poll')}
                onClick={() => answer.mutate({ id: poll.id, isAnswered: true })}
              />
            )}
            <IconButton size="sm" icon={Plus} label={t('newPoll', 'New poll')} onClick={() => setAsking(true)} />
          </>
        )
      }
    >
      {poll ? (
        <PollResult poll={poll} />
      ) : (
        <p className="px-4 pb-4 text-sm text-muted-foreground">
          {t('noPoll', 'Guests see a poll as soon as you ask one.')}
        </p>
      )}
      {isAsking && <NewPollDialog eventId={board.id} onClose={() => setAsking(false)} />}
    </Card>
  )
}

type WordsProps = { title: string; eventId: string; words: EventWords[]; canEdit: boolean; canAnswer?: boolean }

function WordsCard({ title, eventId, words, canEdit, canAnswer = false }: WordsProps) {
  const { t } = useTranslation('social')
  const { remove, answer } = useModeration(eventId)
  return (
    <Card title={title} count={words.length}>
      <ul className="max-h-96 divide-y overflow-y-auto border-t">
        {words.map(({ id, text, author_name, is_answered }) => (
          <li key={id} className="flex items-start gap-2 px-4 py-2.5 text-sm">
            <div className="min-w-0 flex-1">
              <p className="text-xs text-muted-foreground">{author_name || t('aGuest', 'A guest')}</p>
              <p className="wrap-anywhere whitespace-pre-line">{text}</p>
            </div>
            {canEdit && canAnswer && (
              <IconButton
                size="sm"
                icon={Check}
                variant={is_answered ? 'soft' : 'ghost'}
                aria-pressed={is_answered}
                label={t('answered', 'Answered')}
                onClick={() => answer.mutate({ id, isAnswered: !is_answered })}
              />
            )}
            {canEdit && (
              <IconButton
                size="sm"
                icon={Trash2}
                label={t('remove', 'Remove')}
                onClick={() => remove.mutate({ table: 'social_event_entries', id })}
              />
            )}
          </li>
        ))}
        {words.length === 0 && (
          <li className="px-4 py-3 text-sm text-muted-foreground">{t('nothingYet', 'Nothing yet')}</li>
        )}
      </ul>
    </Card>
  )
}
