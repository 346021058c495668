import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { useObservable } from '~/shared/editor/observable'
import { cleanPageMarkup } from '~/shared/markup/cleanMarkup'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { IconButton } from '~/shared/ui/IconButton'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { deletePageBlock, type SavedPageBlock, savedPageBlocksKey, savedPageBlocksQuery } from './savedBlocksData'

const previewStyle =
  'body{margin:0;padding:4px;overflow:hidden;pointer-events:none;font-family:sans-serif;font-size:10px}'

const withoutEnd = (css: string) => css.replaceAll(/<\/style/gi, '')

const markupOf = ({ css_content: css, html_content: html }: SavedPageBlock) =>
  `<style>${withoutEnd(css)}</style>${html}`

/** How a saved block looks, small. */
function BlockPreviewFrame({ block }: { block: SavedPageBlock }) {
  const { t } = useTranslation('builder')
  const { name, html_content: html, css_content: css } = block
  return (
    <span
      dir="ltr"
      className="relative block h-15 overflow-hidden rounded-md border bg-white group-hover:border-primary"
    >
      <iframe
        sandbox="allow-same-origin"
        tabIndex={-1}
        loading="lazy"
        title={t('saved.preview', 'Preview of {{name}}', { name })}
        srcDoc={`<!doctype html><meta charset="utf-8"><style>${previewStyle}${withoutEnd(css)}</style>${cleanPageMarkup(html)}`}
        className="pointer-events-none absolute start-0 top-0 h-[400px] w-[600px] origin-top-left scale-25 select-none"
      />
    </span>
  )
}

/** Blocks that people kept, below those that are always there. */
export function SavedBlocks({ search }: { search: string }) {
  const { t } = useTranslation('builder')
  const editor = usePageEditor()
  const queryClient = useQueryClient()
  const builder = useObservable(editor.pages.builder)
  const { data = [] } = useQuery(savedPageBlocksQuery(editor))
  const remove = useMutation({
    mutationFn: deletePageBlock,
    meta: { failureTitle: t('saved.notDeleted', 'The block could not be deleted') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: [savedPageBlocksKey] }),
  })
  const askToDelete = async ({ id, name }: SavedPageBlock) => {
    const isSure = await askToConfirm({
      title: t('saved.deleteTitle', 'Delete the block “{{name}}”?', { name }),
      text: t('saved.deleteText', 'It disappears for everybody here. Pages that already have it keep it.'),
      action: t('saved.deleteAction', 'Delete block'),
      danger: true,
    })
    if (isSure) remove.mutate(id)
  }
  const shown = data.filter(({ name, id }) => name.toLowerCase().includes(search) && id !== remove.variables)
  if (shown.length === 0) return null
  return (
    <section className="pt-5">
      <h3 className="pb-2 text-xs text-muted-foreground">{t('saved.title', 'Saved by us')}</h3>
      <ul className="grid grid-cols-2 gap-x-2.5 gap-y-3">
        {shown.map((block) => (
          <li key={block.id} className="group relative">
            <button
              type="button"
              draggable
              disabled={!builder}
              onClick={() => editor.add(markupOf(block))}
              onDragStart={({ nativeEvent }) => {
                const content = cleanBuiltMarkup(markupOf(block))
                const carried = builder?.Blocks.add(`saved-${block.id}`, { label: block.name, content, select: true })
                if (carried) builder?.Blocks.startDrag(carried, nativeEvent)
              }}
              onDragEnd={() => {
                builder?.Blocks.endDrag()
                builder?.Blocks.remove(`saved-${block.id}`)
              }}
              className="grid w-full gap-1 text-start text-xs"
            >
              <BlockPreviewFrame block={block} />
              <span className="truncate">{block.name}</span>
            </button>
            <span className="absolute end-1 top-1 rounded-md bg-card opacity-0 shadow-xs group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100">
              <IconButton
                size="xs"
                icon={Trash2}
                label={t('saved.delete', 'Delete “{{name}}”', { name: block.name })}
                onClick={() => void askToDelete(block)}
              />
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}
