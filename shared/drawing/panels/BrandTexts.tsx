/*
 * Lists the saved texts of the brand and, below them, what CompanyTexts has. The texts come in
 * pages, and a button outside the QueryView fetches the next, so what is already read stays in
 * view meanwhile. Both lists are drawn by SavedTexts.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { wordsOf } from '~/shared/brand/assets/brandAssets'
import { useDamBrandAssets } from '~/shared/brand/assets/useBrandAssets'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { CompanyTexts } from './CompanyTexts'
import { type SavedText, SavedTexts } from './SavedTexts'

/** Saved texts and what the company says of itself. On a page they stay as current as here. */
export function BrandTexts() {
  const { t } = useTranslation('editor')
  const query = useDamBrandAssets('text')
  return (
    <>
      <h3 className="pb-2 text-xs font-medium text-muted-foreground">{t('brand.texts', 'Saved texts')}</h3>
      <QueryView query={query} size="panel">
        {({ pages }) => {
          // All pages read so far become one list, so the hint for having no texts appears only if
          // none of them holds any.
          const texts = pages.flatMap(({ data }) =>
            data.map((asset): SavedText => {
              // The id of the asset goes along as the source, so a placed text can be traced to
              // the saved one and not just to its words.
              return { key: asset.id, name: asset.name, words: wordsOf(asset), source: { brandAssetId: asset.id } }
            }),
          )
          return texts.length > 0 ? (
            <SavedTexts texts={texts} />
          ) : (
            <p className="text-sm text-muted-foreground">
              {t('brand.noTexts', 'Texts that are saved for the brand can be placed from here')}
            </p>
          )
        }}
      </QueryView>
      {query.hasNextPage && (
        <div className="pt-2">
          <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
            {t('brand.moreTexts', 'More texts')}
          </Button>
        </div>
      )}
      <CompanyTexts />
    </>
  )
}
