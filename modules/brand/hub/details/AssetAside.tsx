import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { assetQuery } from '~/modules/brand/hub/hubData'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { useIsMobile, useMatchMedia } from '~/shared/ui/useMatchMedia'
import { AssetDetails } from './AssetDetails'

type Props = { canEdit: boolean; onClose: () => void }

/** The file that the address names, beside its list, or over it where there is no room. */
export function AssetAside({ canEdit, onClose }: Props) {
  const { t } = useTranslation('brand')
  const [params] = useSearchParams()
  const id = params.get('asset') ?? ''
  const isWide = useMatchMedia('(width >= 80rem)')
  const isMobile = useIsMobile()
  const query = useQuery(assetQuery(useWorkspaceId(), id))
  const [found] = query.data ?? []
  if (!id) return null
  const title = found?.name ?? t('files.one', 'File')
  const content = (
    <QueryView query={query} size="panel">
      {([asset]) =>
        asset ? (
          <AssetDetails key={asset.id} asset={asset} canEdit={canEdit} onGone={onClose} />
        ) : (
          <EmptyState
            size="panel"
            title={t('files.gone', 'This file is not here')}
            text={t('folder.goneText', 'It was deleted, or it is only for others')}
          />
        )
      }
    </QueryView>
  )
  if (!isWide) {
    return (
      <Sheet title={title} side={isMobile ? 'bottom' : 'end'} isModal={isMobile} onClose={onClose}>
        {content}
      </Sheet>
    )
  }
  return (
    <aside aria-label={title} className="flex w-panel shrink-0 flex-col border-s bg-background">
      <header className="flex h-12 shrink-0 items-center gap-1 border-b ps-4 pe-2">
        <h2 className="heading min-w-0 flex-1 truncate text-lg">{title}</h2>
        <IconButton icon={X} iconSize={18} label={t('common:close', 'Close')} onClick={onClose} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto bg-inherit">{content}</div>
    </aside>
  )
}
