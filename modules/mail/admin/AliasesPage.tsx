import { useQuery } from '@tanstack/react-query'
import { AtSign, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { QueryView } from '~/shared/ui/QueryView'
import { AdminPage } from './AdminPage'
import { aliasesQuery, type MailAlias } from './mailAdminData'
import { useMailAdmin } from './useMailAdmin'

const AliasDialog = nextPart(() => import('./AliasDialog').then((file) => file.AliasDialog))

/** Second and third addresses of mailboxes. */
export function AliasesPage() {
  const { t } = useTranslation('mailAdmin')
  const aliases = useQuery(aliasesQuery(useWorkspaceId()))
  const remove = useMailAdmin('remove_alias', t('aliases.notRemoved', 'The address could not be removed'))
  const [isMaking, setMaking] = useState(false)
  async function askToRemove({ id, email_address: address }: MailAlias) {
    const isSure = await askToConfirm({
      title: t('aliases.removeTitle', 'Remove {{address}}?', { address }),
      text: t('aliases.removeText', 'Email to it then reaches nobody. The mailbox keeps what it has.'),
      action: t('aliases.remove', 'Remove'),
    })
    if (isSure) remove.mutate({ aliasId: id })
  }
  const menuOf = (alias: MailAlias): MenuEntry[] => [
    {
      label: t('aliases.remove', 'Remove'),
      icon: Trash2,
      danger: true,
      onSelect: () => void askToRemove(alias),
    },
  ]
  const make = (
    <Button variant="primary" icon={Plus} onClick={() => setMaking(true)}>
      {t('aliases.new', 'New Address')}
    </Button>
  )
  return (
    <AdminPage id="aliases" ground="sheet" scrolls={false} actions={make}>
      <QueryView
        query={aliases}
        errorTitle={t('aliases.failed', 'The addresses could not be loaded')}
        empty={
          <EmptyState
            icon={AtSign}
            title={t('aliases.none', 'No further addresses yet')}
            text={t('aliases.noneText', 'A mailbox can have several, such as one with a former name')}
            actions={make}
          />
        }
      >
        {(rows) => (
          <DataTable
            label={t('aliases.title', 'Further addresses')}
            rows={rows}
            nameOf={({ email_address }) => email_address}
            columns={[
              {
                id: 'address',
                label: t('comms:address', 'Address'),
                width: 220,
                sortBy: ({ email_address }) => email_address,
                cell: ({ email_address }) => email_address,
              },
              {
                id: 'mailbox',
                label: t('aliases.mailbox', 'Mailbox'),
                width: 220,
                sortBy: ({ mailbox }) => mailbox?.email_address,
                cell: ({ mailbox }) => mailbox?.email_address,
              },
              {
                id: 'since',
                label: t('aliases.since', 'Since'),
                width: 120,
                sortBy: ({ created_at }) => created_at,
                cell: ({ created_at }) => <Day value={created_at} />,
              },
            ]}
            menuOf={menuOf}
            listRow={(alias) => ({
              title: alias.email_address,
              detail: alias.mailbox?.email_address,
            })}
          />
        )}
      </QueryView>
      {isMaking && <AliasDialog onClose={() => setMaking(false)} />}
    </AdminPage>
  )
}
