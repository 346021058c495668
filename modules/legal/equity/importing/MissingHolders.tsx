import { UserPlus } from 'lucide-react'
import { useId } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import type { MissingPerson } from './checkedImport'

type Props = { people: MissingPerson[]; disabled: boolean; onTake: (people: MissingPerson[]) => void }

const mostShown = 20

/** People whom the files name, and who come in only as holders of their own. */
export function MissingHolders({ people, disabled, onTake }: Props) {
  const { t } = useTranslation('equity')
  const id = useId()
  if (people.length === 0) return null
  return (
    <section aria-labelledby={id} className="max-w-form">
      <div className="flex items-center justify-between gap-3">
        <h2 id={id} className="text-sm font-semibold">
          {t('move.missing', {
            defaultValue_one: '{{count}} person is not a holder yet',
            defaultValue_other: '{{count}} people are not holders yet',
            count: people.length,
          })}
        </h2>
        <Button size="sm" icon={UserPlus} disabled={disabled} onClick={() => onTake(people)}>
          {t('move.takeAll', 'Add all as holders')}
        </Button>
      </div>
      <ul className="mt-2 divide-y border-y">
        {people.slice(0, mostShown).map((person) => (
          <li key={person.key} className="flex min-h-12 items-center gap-3 text-sm">
            <span className="min-w-0 flex-1 py-1.5">
              <span className="block truncate font-medium">{person.name}</span>
              <span className="block truncate text-xs text-muted-foreground">
                {person.sharesWith
                  ? t('move.sharesWith', '{{email}}, as {{name}}', { email: person.email, name: person.sharesWith })
                  : person.email}
              </span>
            </span>
            <Button
              size="sm"
              disabled={disabled}
              aria-label={t('move.takeName', 'Add {{name}} as a holder', { name: person.name })}
              onClick={() => onTake([person])}
            >
              {t('move.take', 'Add')}
            </Button>
          </li>
        ))}
      </ul>
      {people.length > mostShown && (
        <p className="mt-2 text-xs text-muted-foreground">
          {t('move.others', 'And {{count}} more', { count: people.length - mostShown })}
        </p>
      )}
    </section>
  )
}
