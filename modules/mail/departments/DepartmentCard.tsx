import { Mail, Plus, Reply, MailPlus, Star, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Department, DepartmentMailbox } from '~/shared/mail/departmentMailboxes'
import {
  useAddDepartmentMailbox,
  useEligibleDepartmentMailboxes,
  useProvisionDepartmentMailbox,
  useRemoveDepartmentMailbox,
  useSetPrimaryDepartmentMailbox,
} from '~/modules/mail/services/useDepartmentMailboxes'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Tag } from '~/shared/ui/Tag'
import { ReplyDialog } from './ReplyDialog'
import { useDepartmentNames } from '~/modules/mail/services/useDepartmentNames'

type Props = { department: Department; mailboxes: DepartmentMailbox[] }

/** A department with its mailboxes, the first one on top. */
export function DepartmentCard({ department, mailboxes }: Props) {
  const { t } = useTranslation('ui-settings')
  const name = useDepartmentNames()[department]
  const { data: eligible = [], isSuccess } = useEligibleDepartmentMailboxes()
  const add = useAddDepartmentMailbox()
  const first = useSetPrimaryDepartmentMailbox()
  const provision = useProvisionDepartmentMailbox()
  const remove = useRemoveDepartmentMailbox()
  const [edited, setEdited] = useState<DepartmentMailbox>()
  const free = eligible.filter(({ id }) => !mailboxes.some(({ mailbox_id }) => mailbox_id === id))
  const hasSystemMailbox = mailboxes.some(({ mailbox }) => mailbox?.mailbox_type === 'system')
  const isFirst = !mailboxes.some(({ is_primary }) => is_primary)
  const take = (mailboxId: string) => (isFirst ? first : add).mutate({ department, mailboxId })
  return (
    <section aria-label={name} className="rounded-lg border bg-card">
      <header className="flex min-h-12 items-center gap-2 ps-4 pe-2">
        <h2 className="min-w-0 flex-1 text-sm font-semibold">{name}</h2>
        <DropdownMenu
          align="end"
          trigger={
            <Button
              size="sm"
              variant="ghost"
              icon={Plus}
              loading={add.isPending || first.isPending || provision.isPending}
              aria-label={t('mailboxes.addTo', 'Add mailbox to {{name}}', { name })}
            >
              {t('mailboxes.add', 'Add mailbox')}
            </Button>
          }
          entries={[
            ...free.map(({ id, email_address }) => ({ label: email_address, icon: Mail, onSelect: () => take(id) })),
            'line',
            !hasSystemMailbox && {
              label: t('mailboxes.provision', 'Make a new address'),
              icon: MailPlus,
              onSelect: () => provision.mutate({ department }),
            },
            isSuccess &&
              free.length === 0 &&
              hasSystemMailbox && { label: t('mailboxes.noneLeft', 'All mailboxes are here'), disabled: true },
          ]}
        />
      </header>
      {mailboxes.length > 0 && (
        <ul className="border-t">
          {mailboxes.map((mapping) => {
            const { id, mailbox, mailbox_id, is_primary, reply_to_override, display_name_override } = mapping
            const address = mailbox?.email_address ?? ''
            const notes = [
              display_name_override ?? mailbox?.display_name,
              reply_to_override &&
                t('mailboxes.repliesTo', 'Replies go to {{address}}', { address: reply_to_override }),
            ]
            const place = { department, mailboxId: mailbox_id ?? '' }
            return (
              <li key={id} className="flex min-h-12 items-center gap-3 border-b py-2 ps-4 pe-2 last:border-0">
                <span className="min-w-0 flex-1 text-sm">
                  <span className="flex flex-wrap items-center gap-2">
                    <span className="font-medium wrap-anywhere">{address}</span>
                    {is_primary && <Tag color="blue">{t('mailboxes.first', 'First')}</Tag>}
                  </span>
                  <span className="block text-xs wrap-anywhere text-muted-foreground">
                    {notes.filter(Boolean).join(' · ')}
                  </span>
                </span>
                <MoreMenu
                  name={address}
                  size="sm"
                  entries={[
                    !is_primary && {
                      label: t('mailboxes.makeFirst', 'Make first'),
                      icon: Star,
                      onSelect: () =>
                        first.mutate({
                          ...place,
                          replyToOverride: reply_to_override,
                          displayNameOverride: display_name_override,
                        }),
                    },
                    {
                      label: t('mailboxes.replies', 'Name and reply address'),
                      icon: Reply,
                      onSelect: () => setEdited(mapping),
                    },
                    'line',
                    {
                      label: t('mailboxes.remove', 'Remove from {{name}}', { name }),
                      icon: X,
                      danger: true,
                      onSelect: () => remove.mutate({ ...place, mappingId: id }),
                    },
                  ]}
                />
              </li>
            )
          })}
        </ul>
      )}
      {edited && <ReplyDialog mapping={edited} onClose={() => setEdited(undefined)} />}
    </section>
  )
}
