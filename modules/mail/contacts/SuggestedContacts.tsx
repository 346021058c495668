import { Check, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { ContactSuggestion } from './mailContacts'
import type { NewMailContact } from './mailContactsData'

type Props = {
  /** Undefined while they are being found. */
  suggestions: ContactSuggestion[] | undefined
  hasFailed: boolean
  onAdd: (contacts: NewMailContact[]) => Promise<unknown>
}

/** People from one's mail who are not in the contacts yet, each a click away from being there. */
export function SuggestedContacts({ suggestions, hasFailed, onAdd }: Props) {
  const { t } = useTranslation('addressBook')
  const [added, setAdded] = useState<ReadonlySet<string>>(new Set())
  if (!suggestions && hasFailed) {
    return <p className="text-sm text-red-text">{t('oftenFailed', 'Your latest emails could not be read')}</p>
  }
  if (!suggestions) return <Skeleton size="panel" rows={6} />
  if (suggestions.length === 0) {
    return <p className="text-sm text-muted-foreground">{t('nobodyNew', 'Nobody new in your latest emails.')}</p>
  }
  const add = async ({ email, name, company }: ContactSuggestion) => {
    setAdded((now) => new Set(now).add(email))
    const contact = { id: crypto.randomUUID(), email, name, company: company ?? null, source: 'suggestion' }
    await onAdd([contact]).catch(() => setAdded((now) => new Set([...now].filter((one) => one !== email))))
  }
  return (
    <ul className="grid">
      {suggestions.map((person) => {
        const isAdded = added.has(person.email)
        return (
          <li key={person.email} className="flex items-center gap-3 py-2">
            <Avatar name={person.name} size={32} />
            <span className="min-w-0 flex-1 text-sm">
              <span className="block truncate font-medium">{person.name}</span>
              <span className="block truncate-name text-xs text-muted-foreground">{person.email}</span>
            </span>
            <Button
              size="sm"
              icon={isAdded ? Check : Plus}
              disabled={isAdded}
              aria-label={t('addNamed', 'Add {{name}}', { name: person.name })}
              onClick={() => add(person)}
            >
              {isAdded ? t('added', 'Added') : t('add', 'Add')}
            </Button>
          </li>
        )
      })}
    </ul>
  )
}
