import { Check } from 'lucide-react'
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { classes } from '~/shared/ui/classes'
import { addEntry } from '~/modules/events/guest/openedEvent'

type Option = { label: string; picture?: string }
type Props = {
  access: LinkAccess
  id: string
  options: Option[]
  votes: number[]
  /** Of this guest: the shares show from then on. */
  choice: number | undefined
  isOpen: boolean
  onChoose: (choice: number) => void
}

/** Lets a guest choose one of two photos, or one of the answers of a poll. */
export function Vote({ access, id, options, votes, choice, isOpen, onChoose }: Props) {
  const { t, i18n } = useTranslation('social')
  const vote = useMutation({
    mutationFn: (chosen: number) =>
      addEntry(access, crypto.randomUUID(), { kind: 'vote', entry_id: id, choice: chosen }),
    onSuccess: (_, chosen) => onChoose(chosen),
    meta: { failureTitle: t('notVoted', 'Your vote could not be sent. Try again.') },
  })
  const shown = vote.isPending ? vote.variables : choice
  const total = votes.reduce((sum, count) => sum + count, 0)
  // The first vote of all is counted a moment after it was given.
  const hasResult = !isOpen || (shown !== undefined && total > 0)
  const shareOf = (at: number) =>
    new Intl.NumberFormat(i18n.language, { style: 'percent' }).format(total > 0 ? (votes[at] ?? 0) / total : 0)
  const hasPictures = options.some(({ picture }) => picture)
  return (
    <ul className={hasPictures ? 'grid grid-cols-2 gap-2' : 'grid gap-2'}>
      {options.map(({ label, picture }, at) => {
        const isChosen = shown === at
        const share = hasResult && (
          <span className="tnum">
            <b className="font-semibold">{shareOf(at)}</b>{' '}
            {isChosen && <span className="text-xs text-muted-foreground">{t('yourChoice', 'Your choice')}</span>}
          </span>
        )
        return (
          <li key={at} className="min-w-0">
            <button
              type="button"
              aria-pressed={isChosen}
              disabled={!isOpen}
              aria-label={picture ? t('choosePhotoBy', 'Choose the photo by {{name}}', { name: label }) : undefined}
              onClick={() => vote.mutate(at)}
              className={classes(
                'relative block w-full overflow-hidden rounded-md text-start text-base',
                picture ? 'aspect-[5/4]' : 'border px-3 py-2 hover:bg-hover',
                isChosen && (picture ? 'ring-2 ring-primary' : 'border-primary bg-primary-soft'),
              )}
            >
              {picture ? (
                <img src={picture} alt="" className="size-full object-cover" />
              ) : (
                <span className="flex items-center gap-2">
                  <span className="min-w-0 flex-1">{label}</span>
                  {share}
                </span>
              )}
              {picture && isChosen && (
                <span className="absolute end-2 top-2 flex size-6 items-center justify-center rounded-full bg-primary text-primary-foreground">
                  <Check size={14} aria-hidden />
                </span>
              )}
            </button>
            {picture && <span className="mt-1.5 block min-h-5 text-sm">{share}</span>}
          </li>
        )
      })}
    </ul>
  )
}
