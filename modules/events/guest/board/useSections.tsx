import type { ReactNode } from 'react'
import { type EventBoard, hasGoal } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Avatar } from '~/shared/ui/Avatar'
import { Vote } from './Vote'
import { Words } from './Words'

export type Section = { value: string; label: string; count?: number; content: ReactNode }

type Props = {
  access: LinkAccess
  board: EventBoard
  choices: Record<string, number>
  onChoose: (entryId: string, choice: number) => void
}

/** What an event has beside its photos, in the order in which it stands there. */
export function useSections({ access, board, choices, onChoose }: Props): Section[] {
  const { t } = useTranslation('social')
  const { features, settings, poll, pair } = board
  const isOpen = board.status === 'live'
  const vote = { access, isOpen }
  const words = { access, board, isOpen }
  const sections: (Section | false | null | undefined)[] = [
    features.photo_battles &&
      pair && {
        value: 'pair',
        label: t('whichOne', 'Which one?'),
        content: (
          <Vote
            {...vote}
            {...pair}
            key={pair.id}
            options={pair.photos.map(({ small_url, author_name }) => ({
              label: author_name || t('aGuest', 'A guest'),
              picture: small_url,
            }))}
            choice={choices[pair.id]}
            onChoose={(choice) => onChoose(pair.id, choice)}
          />
        ),
      },
    features.polls &&
      poll && {
        value: 'poll',
        label: poll.text || t('poll', 'Poll'),
        content: (
          <Vote
            {...vote}
            {...poll}
            key={poll.id}
            options={poll.options.map((label) => ({ label }))}
            choice={choices[poll.id]}
            onChoose={(choice) => onChoose(poll.id, choice)}
          />
        ),
      },
    features.guestbook && {
      value: 'guestbook',
      label: t('guestbook', 'Guestbook'),
      count: board.guestbook.length,
      content: <Words {...words} kind="guestbook" words={board.guestbook} />,
    },
    features.qa && {
      value: 'questions',
      label: t('questions', 'Questions'),
      count: board.questions.length,
      content: <Words {...words} kind="question" words={board.questions} />,
    },
    hasGoal(settings, 'testimonials') && {
      value: 'testimonials',
      label: t('testimonials', 'What guests say'),
      count: board.testimonials.length,
      content: <Words {...words} kind="testimonial" words={board.testimonials} />,
    },
    features.leaderboard &&
      board.leaders.length > 0 && {
        value: 'leaders',
        label: t('mostPhotos', 'Most photos'),
        content: <Leaders leaders={board.leaders} />,
      },
  ]
  return sections.flatMap((section) => section || [])
}

const Leaders = ({ leaders }: Pick<EventBoard, 'leaders'>) => (
  <ol className="grid gap-3">
    {leaders.map(({ name, count }, at) => (
      <li key={`${name} ${at}`} className="flex items-center gap-3 text-sm">
        <span className="tnum w-3 text-subtle-foreground">{at + 1}</span>
        <Avatar name={name} size={24} />
        <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
        <span className="tnum font-semibold">{count}</span>
      </li>
    ))}
  </ol>
)
