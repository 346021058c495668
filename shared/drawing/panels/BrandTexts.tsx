import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEditorAdapter } from './editorAdapter'
import { useCompanyFields } from '~/shared/companies/useCompanyFields'
import { wordsOf } from '~/shared/brand/assets/brandAssets'
import { useDamBrandAssets } from '~/shared/brand/assets/useBrandAssets'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { carry } from './carrying'

type Saved = { key: string; name: string; words: string; source: { brandAssetId: string } | { companyField: string } }

/** Saved texts and what the company says of itself. On a page they stay as current as here. */
export function BrandTexts() {
  const { t } = useTranslation('editor')
  const query = useDamBrandAssets('text')
  const { values, labels } = useCompanyFields()
  const facts = Object.entries(labels).flatMap(([field, { key, english }]): Saved[] => {
    const words = values.get(field)
    return words ? [{ key: field, name: t(key, english), words, source: { companyField: field } }] : []
  })
  return (
    <>
      <h3 className="pb-2 text-xs font-medium text-muted-foreground">{t('brand.texts', 'Saved texts')}</h3>
      <QueryView query={query} size="panel">
        {({ pages }) => {
          const texts = pages.flatMap(({ data }) =>
            data.map((asset): Saved => {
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
      {facts.length > 0 && (
        <>
          <h3 className="pt-5 pb-2 text-xs font-medium text-muted-foreground">{t('brand.company', 'Company')}</h3>
          <SavedTexts texts={facts} />
        </>
      )}
    </>
  )
}

function SavedTexts({ texts }: { texts: Saved[] }) {
  const adapter = useEditorAdapter()
  return (
    <ul className="grid gap-1.5">
      {texts.map(({ key, name, words, source }) => (
        <li key={key}>
          <button
            type="button"
            draggable
            onDragStart={(event) => carry(event, (place) => adapter.addText(words, { source, place }))}
            onClick={() => adapter.addText(words, { source })}
            className="grid w-full gap-0.5 rounded-md border bg-card px-3 py-2 text-start hover:bg-hover"
          >
            <span className="truncate text-xs text-muted-foreground">{name}</span>
            <span className="line-clamp-3 text-sm whitespace-pre-line">{words}</span>
          </button>
        </li>
      ))}
    </ul>
  )
}
