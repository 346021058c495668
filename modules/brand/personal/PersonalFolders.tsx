import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Folder, FolderPlus, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { assetsKey } from '~/shared/brand/assets/brandAssets'
import type { AssetFolder } from '~/shared/brand/assets/BrandAssetsClient'
import { useAssetPlace, useCreatePersonalFolder } from '~/shared/brand/assets/useBrandAssets'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import type { PersonalClass } from './personalClasses'
import { PersonalNameDialog } from './PersonalNameDialog'

type Props = { assetClass: PersonalClass; folderId: string | null; folders: AssetFolder[] }

/** The folders of a person's own things. They hold things of every class. */
export function PersonalFolders({ assetClass, folderId, folders }: Props) {
  const { t } = useTranslation('brand')
  const navigate = useNavigate()
  const [isNaming, setNaming] = useState<'new' | 'other'>()
  const [place, queryClient] = [useAssetPlace(), useQueryClient()]
  const close = () => setNaming(undefined)
  const refresh = () =>
    Promise.all(
      [['dam-personal-folders'], assetsKey('personal', place)].map((queryKey) =>
        queryClient.invalidateQueries({ queryKey }),
      ),
    )
  const create = useCreatePersonalFolder({
    failureTitle: t('personal.folderNotCreated', 'The folder could not be created'),
  })
  const rename = useMutation({
    meta: { failureTitle: t('personal.notRenamed', 'The name could not be changed') },
    mutationFn: ({ id, name }: { id: string; name: string }) => changeRow('personal_asset_folders', id, { name }),
    onSuccess: refresh,
  })
  const remove = useMutation({
    meta: { failureTitle: t('personal.notDeleted', 'This could not be deleted') },
    mutationFn: (id: string) => deleteRow('personal_asset_folders', id),
    onSuccess: refresh,
  })
  const addressOf = (id: string | null) => `?section=assets&class=${assetClass}${id ? `&folder=${id}` : ''}`
  const here = folders.find(({ id }) => id === folderId)
  const askToDelete = async ({ id, name }: AssetFolder) => {
    const question = {
      title: t('personal.deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('personal.deleteFolderText', 'What is in it stays, without a folder.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    if (await askToConfirm(question))
      remove.mutate(id, { onSuccess: () => void navigate(addressOf(null), { replace: true }) })
  }
  return (
    <>
      {[{ id: null, name: t('personal.noFolder', 'No folder') }, ...folders].map(({ id, name }) => (
        <Link
          key={id}
          to={addressOf(id)}
          replace
          aria-current={folderId === id || undefined}
          className="flex h-8 max-w-60 items-center gap-2 rounded-md border px-3 text-sm hover:bg-hover aria-[current]:border-primary aria-[current]:bg-primary-soft"
        >
          <Folder size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
          <span className="truncate">{name}</span>
        </Link>
      ))}
      {here && (
        <MoreMenu
          name={here.name}
          entries={[
            { label: t('personal.rename', 'Rename'), icon: Pencil, onSelect: () => setNaming('other') },
            { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete(here) },
          ]}
        />
      )}
      <Button size="sm" variant="ghost" icon={FolderPlus} onClick={() => setNaming('new')}>
        {t('personal.newFolder', 'New folder')}
      </Button>
      {isNaming === 'new' && (
        <PersonalNameDialog
          title={t('personal.newFolder', 'New folder')}
          action={t('personal.createFolder', 'Create folder')}
          isSaving={create.isPending}
          onSave={(name) => create.mutate({ name, assetClass }, { onSuccess: close })}
          onClose={close}
        />
      )}
      {isNaming === 'other' && here && (
        <PersonalNameDialog
          title={t('personal.renameFolder', 'Rename folder')}
          action={t('personal.rename', 'Rename')}
          name={here.name}
          isSaving={rename.isPending}
          onSave={(name) => rename.mutate({ id: here.id, name }, { onSuccess: close })}
          onClose={close}
        />
      )}
    </>
  )
}
