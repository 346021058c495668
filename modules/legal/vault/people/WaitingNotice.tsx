import { UserPlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { useSharing } from './useSharing'
import type { Waiting } from './waiting'

/** Colleagues who can be let in now, each with one click. */
export function WaitingNotice({ waiting }: { waiting: Waiting[] }) {
  const { t, i18n } = useTranslation('passwords')
  const { nameOf, share, isBusy } = useSharing()
  if (waiting.length === 0) return null
  const list = new Intl.ListFormat(i18n.language)
  return (
    <ul className="grid gap-2 px-(--part-margin,1rem) pb-3 md:px-(--part-margin,1.5rem)">
      {waiting.map(({ userId, places }) => (
        <li key={userId} className="flex flex-wrap items-center gap-3 rounded-md bg-blue-soft px-3 py-2 text-sm">
          <UserPlus size={16} className="shrink-0 text-blue-text" aria-hidden />
          <span className="min-w-0 flex-1">
            {t('people.waits', '{{name}} is waiting to be let into {{collections}}', {
              name: nameOf(userId),
              collections: list.format(places.map(({ name }) => name)),
            })}
          </span>
          <Button size="sm" loading={isBusy} onClick={() => share(userId, places)}>
            {t('people.letIn', 'Let in')}
          </Button>
        </li>
      ))}
    </ul>
  )
}
