/*
 * Asks once more before accounts are deleted and shows which workspaces go with them. One query
 * feeds the list, the check that unlocks the button and the names sent along with the deletion, so
 * what is sent is what was shown. One account goes through `remove`, several go through
 * `removeAll`, and either way the dialog closes when the mutation resolves.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { confirmNameMatches } from '~/packages/core/workspace/confirmName'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { ownedWorkspacesQuery, type Account } from './accountsData'
import { useAccountActions } from './useAccountActions'

/**
 * `onClose` also runs when somebody cancels; `onDeleted` runs only after a deletion has gone
 * through.
 */
type Props = { accounts: Account[]; onClose: () => void; onDeleted: () => void }

/** Names each workspace that goes with the accounts, and how many people lose it. */
export function DeleteAccountsDialog({ accounts, onClose, onDeleted }: Props) {
  const { t } = useTranslation('admin')
  // This query counts as stale at once, so opening the dialog asks again even if an answer is
  // cached. The button stays locked while that runs.
  const owned = useQuery(ownedWorkspacesQuery(accounts))
  const { remove, removeAll } = useAccountActions()
  const [first] = accounts
  // What was typed, by workspace id, so two workspaces of the same name each need their own entry.
  // With one workspace where nobody else works and one with 3 others, only the second has to be
  // typed. If no workspace goes along, `every` on the empty list is true and nothing needs typing.
  const [typed, setTyped] = useState<Record<string, string>>({})
  // Where others work the name has to be typed.
  const isMeant = owned.data?.every(({ id, name, others }) => others === 0 || confirmNameMatches(typed[id] ?? '', name))
  // `onDeleted` takes the account out of the URL, so its sheet closes together with the dialog.
  const done = () => {
    onDeleted()
    onClose()
  }
  // Holds all the names, also of workspaces for which nothing had to be typed.
  const names = owned.data?.map(({ name }) => name) ?? []
  // A refused `remove` rejects, and the dialog stays open with what was typed; the empty handler
  // only keeps that rejection from going unhandled. `removeAll` resolves even when some accounts
  // stayed, so the dialog closes then too and the toast tells which.
  const act = () =>
    accounts.length === 1 && first
      ? void remove.mutateAsync({ email: first.email, names }).then(done, () => {})
      : void removeAll.mutateAsync({ users: accounts, names }).then(done, () => {})
  return (
    <Dialog
      title={
        accounts.length === 1
          ? t('userManagement.deleteOne', 'Delete the account of {{name}}?', {
              name: first?.display_name || first?.email,
            })
          : t('userManagement.deleteSome', 'Delete {{count}} accounts?', { count: accounts.length })
      }
      text={t(
        'userManagement.deleteText',
        'They can’t sign in any more. What they made in the workspaces of others stays there.',
      )}
      onClose={onClose}
      action={{
        label: t('userManagement.delete', 'Delete'),
        onClick: act,
        loading: remove.isPending || removeAll.isPending,
        // Nobody deletes what they have not read.
        disabled: !owned.isSuccess || owned.isFetching || !isMeant,
        danger: true,
      }}
    >
      <QueryView
        query={owned}
        size="panel"
        errorTitle={t('userManagement.ownedFailed', 'Their workspaces could not be loaded')}
        empty={
          <p className="text-sm text-muted-foreground">
            {t('userManagement.noneOwned', 'No workspace is deleted with it')}
          </p>
        }
      >
        {(workspaces) => (
          <>
            <h3 className="mb-2 text-sm font-medium">
              {t('userManagement.goAlong', 'These workspaces are deleted, too')}
            </h3>
            <ul className="divide-y border-y text-sm">
              {workspaces.map(({ id, name, others }) => (
                <li key={id} className="flex flex-wrap items-center gap-x-3 gap-y-2 py-2">
                  <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
                  <span className="text-muted-foreground">
                    {others === 0
                      ? t('userManagement.nobodyElse', 'Nobody else works there')
                      : t('userManagement.others', {
                          count: others,
                          defaultValue_one: '{{count}} other person works there',
                          defaultValue_other: '{{count}} other people work there',
                        })}
                  </span>
                  {others > 0 && (
                    <span className="w-full">
                      <TextField
                        label={t('workspaces.typeName', 'Type “{{name}}” to confirm', { name })}
                        value={typed[id] ?? ''}
                        onChange={(text) => setTyped({ ...typed, [id]: text })}
                        autoComplete="off"
                      />
                    </span>
                  )}
                </li>
              ))}
            </ul>
          </>
        )}
      </QueryView>
    </Dialog>
  )
}
