import { Copy, Link2, Pencil, Plus, Quote, Trash2 } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { copyFormattedText } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { jsonObject } from '~/packages/db/jsonObject'
import { HubFrame } from '~/modules/brand/hub/HubFrame'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { UsedIn } from '~/modules/brand/hub/uses/UsedIn'
import { useUseWarning } from '~/shared/brand/uses/useUseText'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { wordsOf } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { blocksOf } from '~/packages/core/brand/savedText'
import { richTextToHtml } from '~/shared/brand/assets/richText'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'

const TextDialog = lazyPart(() => import('./TextDialog').then((file) => file.TextDialog))

/** A saved text as markup, also of those that are kept as plain words. */
export function htmlOf(asset: BrandAssetRow): string {
  const blocks = blocksOf(jsonObject(asset.data).content)
  const plain = wordsOf(asset)
    .split('\n')
    .map((text) => ({ children: [{ text }] }))
  return richTextToHtml(blocks.length > 0 ? blocks : plain)
}

/** Texts that are written the same everywhere. */
export function TextsSection() {
  const { t } = useTranslation('brand')
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const query = useBrandAssetList('text')
  const { remove } = useHubChanges()
  const [opened, setOpened] = useState<{ asset?: BrandAssetRow }>()
  const [used, setUsed] = useState<BrandAssetRow>()
  const warnOfUses = useUseWarning()
  const newText = t('texts.new', 'New text')
  const copy = async (asset: BrandAssetRow) => {
    if (await copyFormattedText(htmlOf(asset), wordsOf(asset))) showToast({ title: t('copied', 'Copied') })
  }
  return (
    <HubFrame
      section="texts"
      actions={canEdit && <HeaderButton icon={Plus} label={newText} onClick={() => setOpened({})} />}
    >
      <div className="min-h-0 flex-1 overflow-y-auto px-4 py-6 md:px-6">
        <QueryView
          query={query}
          errorTitle={t('texts.failed', 'The texts could not be loaded')}
          empty={
            <EmptyState
              icon={Quote}
              title={t('texts.none', 'No texts yet')}
              text={t('texts.noneText', 'Taglines and descriptions that everybody writes the same way')}
              actions={canEdit && <Button onClick={() => setOpened({})}>{newText}</Button>}
            />
          }
        >
          {(texts) => (
            <ul className="grid gap-4 md:grid-cols-2 xl:grid-cols-3">
              {texts.map((asset) => (
                <li key={asset.id} className="flex flex-col rounded-lg border p-4">
                  <div className="mb-1 flex h-7 items-center gap-1">
                    <h2 className="min-w-0 flex-1 truncate text-xs text-muted-foreground">{asset.name}</h2>
                    <MoreMenu
                      size="sm"
                      name={asset.name}
                      entries={[
                        { label: t('copy', 'Copy'), icon: Copy, onSelect: () => void copy(asset) },
                        canEdit && {
                          label: t('texts.edit', 'Edit text'),
                          icon: Pencil,
                          onSelect: () => setOpened({ asset }),
                        },
                        { label: t('uses.where', 'Where it is used'), icon: Link2, onSelect: () => setUsed(asset) },
                        'line',
                        canEdit && {
                          label: t('common:delete', 'Delete'),
                          icon: Trash2,
                          danger: true,
                          onSelect: async () => {
                            const title = t('details.deleteTitle', 'Delete “{{name}}”?', { name: asset.name })
                            const text = t('texts.deleteText', 'Designs that show it keep its words.')
                            const uses = await warnOfUses({ assetId: asset.id })
                            const question = {
                              title,
                              text: `${uses} ${text}`.trim(),
                              action: t('common:delete', 'Delete'),
                              danger: true,
                            }
                            if (await askToConfirm(question)) remove.mutate({ assetIds: [asset.id], folderIds: [] })
                          },
                        },
                      ]}
                    />
                  </div>
                  <div
                    dir="auto"
                    className="line-clamp-6 text-base wrap-anywhere [&_a]:text-primary-text! [&_a]:underline [&_strong]:font-semibold"
                    // oxlint-disable-next-line react/no-danger -- cleaned
                    dangerouslySetInnerHTML={{ __html: cleanHtml(htmlOf(asset)) }}
                  />
                  {asset.tags && asset.tags.length > 0 && (
                    <span className="mt-3 flex flex-wrap gap-1">
                      {asset.tags.map((tag) => (
                        <Tag key={tag}>{tag}</Tag>
                      ))}
                    </span>
                  )}
                </li>
              ))}
            </ul>
          )}
        </QueryView>
        {query.hasNextPage && (
          <div className="pt-4">
            <Button loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
              {t('more', 'Show more')}
            </Button>
          </div>
        )}
      </div>
      {used && (
        <Sheet title={used.name} onClose={() => setUsed(undefined)}>
          <div className="px-4 py-4">
            <UsedIn worn={{ assetId: used.id }} />
          </div>
        </Sheet>
      )}
      {opened && (
        <Suspense fallback={null}>
          <TextDialog asset={opened.asset} onClose={() => setOpened(undefined)} />
        </Suspense>
      )}
    </HubFrame>
  )
}
