import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useEditorAdapter } from '~/modules/create/services/editorAdapter'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ErrorState } from '~/shared/ui/ErrorState'
import { BrandFilesGrid } from './BrandFilesGrid'
import { brandPicturesQuery } from './brandPicturesData'

/** The pictures of the brand by their folders, to be placed in whatever is open. */
export function BrandPictures() {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const { data = [], isLoading, isError, refetch } = useQuery(brandPicturesQuery(useWorkspaceId()))
  const filled = data.filter(({ pictures }) => pictures.length > 0)
  if (isError) {
    return (
      <ErrorState
        size="panel"
        title={t('brand.picturesFailed', 'The pictures of the brand could not be loaded')}
        onRetry={() => void refetch()}
      />
    )
  }
  return (filled.length > 0 ? filled : [{ id: '', name: '', pictures: [] }]).map(({ id, name, pictures }) => (
    <section key={id}>
      {name && <h4 className="pt-3 pb-2 text-xs text-muted-foreground">{name}</h4>}
      <BrandFilesGrid
        items={pictures}
        loading={isLoading}
        emptyHint={t('brand.noPictures', 'Add pictures to the brand, and they can be placed from here')}
        onPick={({ value, label }) => adapter.addImage(value, label, { insertAsNew: true })}
      />
    </section>
  ))
}
