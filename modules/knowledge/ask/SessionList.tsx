/*
 * Lists the person's conversations as links, marks the open one, and lets each be renamed or
 * deleted. Both changes write to `ai_search_sessions` and then call `refresh`, which has the list
 * fetched again instead of editing the cache by hand. Deleting asks first and tells the owner
 * through `onDeleted`; renaming goes through a dialog that is open as long as `renamed` holds a
 * conversation.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { NameDialog } from '~/modules/knowledge/services/NameDialog'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { classes } from '~/shared/ui/classes'
import { Day } from '~/shared/ui/Day'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { sessionAddress, sessionsQuery } from './sessions'

type Session = { id: string; name: string }
type Props = {
  /**
   * Null stands for no open conversation; no row is marked then.
   */
  currentId: string | null
  /**
   * Runs on a click on a conversation's link, beside the navigation itself.
   */
  onOpen?: () => void
  /**
   * Called for whichever conversation was deleted, not just the open one, so the owner has to
   * compare the id.
   */
  onDeleted: (id: string) => void
}

/** Former conversations, to go on with. */
export function SessionList({ currentId, onOpen, onDeleted }: Props) {
  const { t } = useTranslation('brain')
  const queryClient = useQueryClient()
  const query = useQuery(sessionsQuery(useWorkspaceId(), useUserId()))
  // Keeps the row as it was when "Rename" was chosen, so a list fetched meanwhile does not change
  // the name given to the dialog.
  const [renamed, rename] = useState<Session>()
  // The key is a prefix: it matches the lists of all workspaces and users in the cache, so no ids
  // are needed here. Parts of a key are compared whole, so `ask-session`, the key of a single
  // conversation, is not matched.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['ask-sessions'] })
  const remove = async ({ id, name }: Session) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('deleteText', 'Its questions and answers are deleted for good.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (!isSure) return
    try {
      await deleteRow('ai_search_sessions', id)
      // Reached only when `deleteRow` did not throw, and before the list is fetched again, so the
      // owner can react without waiting for that.
      onDeleted(id)
    } catch (error) {
      showFailure(error, t('notDeleted', 'The conversation could not be deleted'))
    }
    // Runs after a failure too: the row may have changed or gone in the meantime, and the list
    // should show what is stored.
    await refresh()
  }
  return (
    <>
      <QueryView
        query={query}
        skeleton={<Skeleton rows={4} />}
        errorTitle={t('listFailed', 'The conversations could not be loaded')}
      >
        {(sessions) =>
          sessions.length === 0 ? (
            <p className="px-2.5 py-2 text-sm text-muted-foreground">
              {t('noSessions', 'What you ask is kept here, for you alone.')}
            </p>
          ) : (
            <ul className="grid grid-cols-1 gap-0.5">
              {sessions.map((session) => (
                <li
                  key={session.id}
                  className={classes(
                    'group relative flex items-center rounded-md pe-1 hover:bg-hover',
                    session.id === currentId && 'bg-hover',
                  )}
                >
                  <Link
                    to={sessionAddress(session.id)}
                    onClick={onOpen}
                    aria-current={session.id === currentId ? 'page' : undefined}
                    className="ring-inset-focus min-w-0 flex-1 rounded-md px-2.5 py-1.5"
                  >
                    <span className={classes('block truncate text-sm', session.id === currentId && 'font-medium')}>
                      {session.name}
                    </span>
                    <span className="block text-xs text-muted-foreground">
                      <Day value={session.updated_at} />
                    </span>
                  </Link>
                  <MoreMenu
                    size="sm"
                    name={session.name}
                    entries={[
                      { label: t('common:rename', 'Rename'), icon: Pencil, onSelect: () => rename(session) },
                      {
                        label: t('common:delete', 'Delete'),
                        icon: Trash2,
                        danger: true,
                        onSelect: () => void remove(session),
                      },
                    ]}
                  />
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
      {renamed && (
        <NameDialog
          title={t('renameTitle', 'Rename conversation')}
          action={t('common:rename', 'Rename')}
          name={renamed.name}
          onSave={async (name) => {
            // Nothing is caught here: a failed change rejects the promise that the dialog got from
            // `onSave`, and the refresh is skipped.
            await changeRow('ai_search_sessions', renamed.id, { name })
            // Waiting lets the list on screen finish fetching before the save counts as done.
            await refresh()
          }}
          onClose={() => rename(undefined)}
        />
      )}
    </>
  )
}
