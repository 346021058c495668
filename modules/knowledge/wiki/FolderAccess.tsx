/*
 * Joins the access dialog for a folder with a switch that keeps its pages from the AI. Both write
 * through `usePageFolders`, and the list from the same hook supplies the current value of the
 * switch and the folder above that limits this one. Nothing is shown while the dialog's code is
 * loading.
 */
import { Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showFailure } from '~/shared/notices/showFailure'
import { Switch } from '~/shared/ui/Switch'
import { limitedAbove, type PageFolder } from './pages'
import { usePageFolders } from './usePageFolders'

/**
 * The dialog's code is imported apart from this module, and `then` picks the one export that is
 * wanted.
 */
const AccessDialog = lazyPart(() =>
  import('~/modules/knowledge/documents/access/AccessDialog').then((file) => file.AccessDialog),
)

/** Who can open a folder with all that lies in it, and whether the AI may answer from it. */
export function FolderAccess({ folder, onClose }: { folder: PageFolder; onClose: () => void }) {
  const { t } = useTranslation('kb')
  const { folders, restrictFolder, updateFolder } = usePageFolders()
  // `folder` is what the caller handed over and may be older than the list. It steps in when the
  // list does not hold the folder, for instance before it has loaded.
  const { exclude_from_ai } = folders.find(({ id }) => id === folder.id) ?? folder
  // A restriction's promise goes back to the dialog, whereas the switch ignores its own, so its
  // failure has to be caught and shown here. Missing flags count as off, since both are compared
  // with true.
  return (
    <Suspense fallback={null}>
      <AccessDialog
        id={folder.id}
        name={folder.name}
        isRestricted={folder.is_restricted === true}
        limitedBy={limitedAbove(folders, folder.parent_id)?.name}
        onRestrict={async (next) => restrictFolder(folder.id, next)}
        onClose={onClose}
      >
        <Switch
          label={t('wiki.keepFromAi', 'Keep out of AI')}
          help={t('wiki.keepFromAiHelp', 'No answer is built on pages in this folder')}
          value={exclude_from_ai === true}
          onChange={(next) =>
            void updateFolder(folder.id, { exclude_from_ai: next }).catch((error: unknown) =>
              showFailure(error, t('wiki.folderNotChanged', 'The folder could not be changed')),
            )
          }
        />
      </AccessDialog>
    </Suspense>
  )
}
