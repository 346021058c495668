import { Trash2, Undo2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { Worn } from '~/shared/brand/uses/impact'
import { useUseWarning } from '~/shared/brand/uses/useUseText'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { TrashItem } from './trashData'
import { isFolder, trashKinds } from './trashKinds'
import type { useUnifiedTrash } from './useUnifiedTrash'

/** What may be shown somewhere. */
const filesOf: Partial<Record<string, (id: string) => Worn>> = {
  asset: (id) => ({ fileIds: [id] }),
  folder: (id) => ({ fileFolderIds: [id] }),
}

type Props = { item: TrashItem; isSmall?: boolean } & Pick<ReturnType<typeof useUnifiedTrash>, 'restore' | 'erase'>

/** The two ways out of the trash, for whoever may change such records. */
export function TrashActions({ item, isSmall = false, restore, erase }: Props) {
  const { t } = useTranslation('files')
  const { canAccess } = useModuleAccess()
  const warnOfUses = useUseWarning()
  const kind = trashKinds[item.entity_type]
  if (!kind || !canAccess(kind.module, kind.level ?? 'contribute')) return null
  const whatGoes: Record<string, string> = {
    asset: t('eraseFileText', 'All of its versions go with it. Designs and pages that show it keep their image.'),
    project: t('eraseProjectText', 'Its tasks stay, without a project.'),
  }
  const ask = async () => {
    const files = filesOf[item.entity_type]
    const uses = files ? await warnOfUses(files(item.id)) : ''
    const text = isFolder(item)
      ? t(
          'eraseFolderText',
          'Everything in it is deleted, too. Designs and pages that show one of its files keep their image.',
        )
      : (whatGoes[item.entity_type] ?? t('eraseText', 'Nobody can bring it back after that.'))
    const isSure = await askToConfirm({
      title: t('eraseTitle', 'Delete {{name}} for good?', { name: item.name }),
      text: `${uses} ${text}`.trim(),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) erase.mutate(item)
  }
  const bringBack = {
    size: 'sm' as const,
    icon: Undo2,
    loading: restore.isPending && restore.variables.id === item.id,
    onClick: () => restore.mutate(item),
  }
  return (
    <span className="flex items-center gap-1">
      {isSmall ? (
        <IconButton {...bringBack} label={t('restoreNamed', 'Restore {{name}}', { name: item.name })} />
      ) : (
        <Button {...bringBack}>{t('restore', 'Restore')}</Button>
      )}
      <IconButton
        icon={Trash2}
        size="sm"
        label={t('erase', 'Delete {{name}} for good', { name: item.name })}
        onClick={() => void ask()}
      />
    </span>
  )
}
