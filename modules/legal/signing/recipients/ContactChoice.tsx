import { useQuery } from '@tanstack/react-query'
import { Check } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMemberSearch } from '~/packages/core/people/useMemberSearch'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { HasLeft, useHasLeft } from '~/shared/people/HasLeft'
import { useSettledText } from '~/shared/records/useSettledText'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { recipientName, searchRecipientContacts, type RecipientContact } from './searchRecipientContacts'

type Props = {
  /** The addresses of those who are chosen. */
  chosen: string[]
  onChoose: (contact: RecipientContact) => void
}

/** Contacts to choose from, and below them colleagues, found by name or address. */
export function ContactChoice({ chosen, onChoose }: Props) {
  const { t } = useTranslation('esignature')
  const workspaceId = useWorkspaceId()
  const [text, setText] = useState('')
  const typing = useSettledText(text, setText)
  const contacts = useQuery({
    queryKey: ['recipient-contacts', workspaceId, text],
    queryFn: ({ signal }) => searchRecipientContacts(workspaceId, text, signal),
    enabled: workspaceId !== '',
  })
  const { members } = useMemberSearch({ search: text, pageSize: 50 })
  const hasLeft = useHasLeft()
  const known = new Set(contacts.data?.map(({ email }) => email?.toLowerCase()))
  const colleagues: RecipientContact[] = members
    .filter(({ email }) => !known.has(email.toLowerCase()))
    .toSorted((one, other) => Number(hasLeft(one.email)) - Number(hasLeft(other.email)))
    .map(({ user_id, display_name, email }) => {
      return { id: user_id, first_name: display_name, last_name: null, email, isColleague: true }
    })
  return (
    <div className="grid gap-2">
      <SearchField label={t('searchContacts', 'Search contacts and colleagues')} {...typing} />
      <QueryView
        query={{ ...contacts, data: contacts.data && [...contacts.data, ...colleagues] }}
        size="panel"
        errorTitle={t('contactsFailed', 'Contacts could not be loaded')}
        empty={<p className="py-4 text-center text-sm text-muted-foreground">{t('noContacts', 'Nobody matches')}</p>}
      >
        {(rows) => (
          <ul className="max-h-72 overflow-y-auto rounded-md border bg-card">
            {rows.map((contact) => {
              const isChosen = chosen.includes((contact.email ?? '').toLowerCase())
              const name = recipientName(contact)
              return (
                <li key={contact.id}>
                  <button
                    type="button"
                    aria-pressed={isChosen}
                    disabled={!contact.email}
                    onClick={() => onChoose(contact)}
                    className={classes(
                      'flex w-full items-center gap-2.5 px-3 py-2 text-start text-sm disabled:opacity-50',
                      isChosen ? 'bg-primary-soft' : 'hover:bg-hover',
                    )}
                  >
                    <Avatar name={name} size={24} />
                    <span className="min-w-0 flex-1">
                      <span className="block truncate font-medium">{name}</span>
                      <span className="block truncate text-xs text-muted-foreground">
                        {contact.email ?? t('noEmail', 'No email address')}
                      </span>
                    </span>
                    <HasLeft email={contact.email} />
                    {isChosen && <Check size={16} className="text-primary-text" aria-hidden />}
                  </button>
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </div>
  )
}
