import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { PageEditor } from '~/shared/builder/pageEditor'
import { commonAdapter, pictureIn, refOf } from '~/shared/builder/parts/builderAdapter'
import { lastingPicture, pictureWords, tellNotAdded } from '~/shared/builder/pictures'
import type { OpenTemplate } from './openTemplate'
import { paperBlocks, paperGroups } from './paperBlocks'
import { ownAddress } from './shownFields'

/** What the panels that serve every editor of pages know of a paper. */
export const paperEditor = ({ pages, view, add, show }: OpenTemplate, workspaceId: string): PageEditor => ({
  kind: 'document',
  workspaceId,
  isReadOnly: false,
  pages,
  view,
  groups: paperGroups,
  blocks: paperBlocks.map((block) => ({ ...block, markup: () => show(block.markup()) })),
  add,
  dress: () => undefined,
  filmMarkup: () => '',
  adapter: {
    ...commonAdapter(pages, view, add),
    editorType: 'document',
    addText: (words) => add(`<div class="prose">${escapeMarkup(words)}</div>`),
    addImage(address, name) {
      const put = (src: string) =>
        add(`<img src="${escapeMarkup(src)}" alt="${escapeMarkup(pictureWords(name))}" style="max-width:100%">`)
      void lastingPicture(address, name, workspaceId).then(put, tellNotAdded)
    },
    replaceImage(id, address, name) {
      const target = pictureIn(pages.builder.get()?.Components.getById(id) ?? pages.selected.get())
      if (!target) return undefined
      const put = (src: string) => {
        target.removeAttributes(ownAddress)
        target.addAttributes({ src, alt: pictureWords(name) })
        target.set('src', src)
      }
      void lastingPicture(address, name, workspaceId).then(put, tellNotAdded)
      return true
    },
    getSelectedImageElement: () => refOf(pictureIn(pages.selected.get())),
  },
})
