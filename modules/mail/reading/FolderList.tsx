/*
 * Lists the system folders of a mailbox with their counts, then the person's own folders and
 * labels. `linkTo` is made once here and handed down, so the entries in the nested lists navigate
 * and report `onChosen` in the same way. The gathered lists are placed right after the folder
 * `reply`.
 */
import { useQuery } from '@tanstack/react-query'
import { Fragment } from 'react'
import { FolderEntry } from '~/modules/mail/services/FolderEntry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { GatheredLists } from './GatheredLists'
import { systemFolders } from './mail'
import { mailCountsQuery } from './mailData'
import { OwnFolders } from './OwnFolders'
import { useListLink } from './useListLink'
import { useViewNames } from './useViewNames'

/** The lists of a mailbox, with its own folders and labels. */
export function FolderList({ mailboxId, onChosen }: { mailboxId: string; onChosen?: () => void }) {
  const { t } = useTranslation('comms')
  const { system } = useViewNames()
  const linkTo = useListLink(onChosen)
  // Before the counts arrive the object is empty, so the folders are shown at once, most of them
  // without a number.
  const { data: counts = {} } = useQuery(mailCountsQuery(mailboxId))
  // The inbox entry shows two counts together: 3 for `inbox` and 4 for `other` give 7. A missing
  // one counts as 0.
  const inbox = (counts.inbox ?? 0) + (counts.other ?? 0)
  return (
    <nav aria-label={t('lists', 'Mail folders')} className="min-h-0 flex-1 overflow-y-auto px-2 pt-px pb-2">
      {systemFolders.map((folder) => (
        <Fragment key={folder}>
          <FolderEntry
            {...linkTo(folder)}
            {...system[folder]}
            count={folder === 'inbox' ? inbox : counts[folder]}
            isAlarm={folder === 'failed'}
          />
          {folder === 'reply' && <GatheredLists linkTo={linkTo} />}
        </Fragment>
      ))}
      <OwnFolders mailboxId={mailboxId} linkTo={linkTo} />
    </nav>
  )
}
