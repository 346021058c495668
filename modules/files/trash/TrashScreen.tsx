import { Trash2, Undo2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FolderMark } from '~/modules/files/services/FolderMark'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import type { TrashItem } from './trashData'
import { useUnifiedTrash } from './useUnifiedTrash'

/** Deleted files and folders, until somebody brings them back or deletes them for good. */
export function TrashScreen() {
  const { t } = useTranslation('files')
  const { query, restore, erase } = useUnifiedTrash()
  const pictures = useThumbnails((query.data ?? []).flatMap(({ thumbKey }) => thumbKey ?? []))
  const ask = async (item: TrashItem) => {
    const isSure = await askToConfirm({
      title: t('eraseTitle', 'Delete {{name}} for good?', { name: item.name }),
      text:
        item.entity_type === 'folder'
          ? t(
              'eraseFolderText',
              'All files and folders in it go with it. Designs that show one of them lose the picture.',
            )
          : t('eraseFileText', 'All of its versions go with it. Designs that show it lose the picture.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) erase.mutate(item)
  }
  return (
    <Page title={t('nav:trash', 'Trash')} ground="sheet">
      <QueryView
        query={query}
        errorTitle={t('trashFailed', 'The trash could not be loaded')}
        empty={
          <EmptyState
            icon={Trash2}
            title={t('trashEmpty', 'The trash is empty')}
            text={t('trashUse', 'Deleted files and folders wait here, in case you want them back')}
          />
        }
      >
        {(items) => (
          <ul aria-label={t('nav:trash', 'Trash')} className="border-t">
            {items.map((item) => (
              <li key={item.id} className="flex h-12 items-center gap-3 border-b text-sm">
                <span className="flex size-8 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted">
                  {item.thumbKey && pictures[item.thumbKey] ? (
                    <img src={pictures[item.thumbKey]} alt="" className="size-full object-cover" />
                  ) : item.entity_type === 'folder' ? (
                    <FolderMark folder={item} />
                  ) : (
                    <Trash2 size={16} className="text-subtle-foreground" aria-hidden />
                  )}
                </span>
                <span className="min-w-0 flex-1 truncate font-medium">{item.name}</span>
                <span className="tnum hidden text-muted-foreground sm:block">
                  <Day value={item.deleted_at} />
                </span>
                <Button
                  size="sm"
                  icon={Undo2}
                  loading={restore.isPending && restore.variables.id === item.id}
                  onClick={() => restore.mutate(item)}
                >
                  {t('restore', 'Restore')}
                </Button>
                <IconButton
                  icon={Trash2}
                  size="sm"
                  label={t('erase', 'Delete {{name}} for good', { name: item.name })}
                  onClick={() => void ask(item)}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Page>
  )
}
