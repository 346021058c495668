/*
 * Builds the object through which shared panels put text, pictures, films and merge tags into a
 * mail. New content is written as markup and passed to add, while replacing a picture or writing a
 * tag at the caret works on the open builder directly. Pictures first go through lastingPicture,
 * so they appear after the method has returned.
 */
import { mailRow } from '~/modules/newsletters/blocks/newsletterBlocks'
import { commonAdapter, pictureIn, refOf } from '~/shared/builder/parts/builderAdapter'
import { lastingPicture, pictureWords, tellNotAdded } from '~/shared/builder/pictures'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { BuilderSide } from '~/shared/builder/pages/openPages'
import type { BuilderView } from '~/shared/builder/stage/builderView'
import type { EditorAdapter } from '~/shared/drawing/panels/editorAdapter'
import { filmLink } from './filmLink'

type Options = { pages: BuilderSide; view: BuilderView; workspaceId: string; add: (markup: string) => void }

export type EmailAdapter = EditorAdapter & { insertMergeTag: (tag: string) => void }

/** How panels that serve every editor reach a mail. */
export function createEmailAdapter({ pages, view, workspaceId, add }: Options): EmailAdapter {
  const addText: EditorAdapter['addText'] = (words, style = {}) => {
    const { fontFamily = "'Golos Text', Arial, sans-serif", fontSize = 16, fontWeight = 400 } = style
    const { color = '#000000', textAlign = 'left', lineHeight = '1.5' } = style
    const css = `font-family:${fontFamily};font-size:${fontSize}px;font-weight:${fontWeight};color:${color};text-align:${textAlign};line-height:${lineHeight};margin:0;padding:0`
    add(mailRow(`<p style="${escapeMarkup(css)}">${escapeMarkup(words)}</p>`, 'padding:8px 16px'))
  }
  // The common members are spread first, so those below win where both have the same name.
  return {
    ...commonAdapter(pages, view, add),
    editorType: 'email',
    hasPublicFilms: true,
    linksFilms: true,
    addText,
    addImage(address, name) {
      const put = (src: string) =>
        add(
          mailRow(
            `<img src="${escapeMarkup(src)}" alt="${escapeMarkup(pictureWords(name))}" style="display:block;width:100%;height:auto">`,
            'padding:0',
          ),
        )
      // Nothing is added until the lasting address is there; if that fails, tellNotAdded runs
      // instead of put.
      void lastingPicture(address, name, workspaceId).then(put, tellNotAdded)
    },
    addVideo: (address, { youtubeVideoId, thumbnailUrl } = {}) => add(filmLink(address, youtubeVideoId, thumbnailUrl)),
    replaceImage(id, address, name) {
      // A part with this id comes first; where there is none, the selected part is used.
      const target = pictureIn(pages.builder.get()?.Components.getById(id) ?? pages.selected.get())
      if (!target) return undefined
      const put = (src: string) => {
        // The old alt text stays when no name is given.
        target.addAttributes({ src, ...(name && { alt: pictureWords(name) }) })
        target.set('src', src)
      }
      void lastingPicture(address, name, workspaceId).then(put, tellNotAdded)
      // True means that a picture to replace was found, not that the new one is in place yet.
      return true
    },
    getSelectedImageElement: () => refOf(pictureIn(pages.selected.get())),
    /** Where somebody writes it goes to the caret, else into a row of its own. */
    insertMergeTag(tag) {
      // A tag first_name becomes {{first_name}}, and one that already starts with two braces stays
      // as it is.
      const token = tag.startsWith('{{') ? tag : `{{${tag}}}`
      const builder = pages.builder.get()
      const selection = builder?.Canvas.getDocument()?.getSelection()
      if (!builder?.getModel().isEditing() || !selection?.rangeCount) return addText(token)
      const range = selection.getRangeAt(0)
      const words = range.startContainer.ownerDocument?.createTextNode(token)
      if (!words) return undefined
      // Selected words give way to the tag; with a bare caret this removes nothing.
      range.deleteContents()
      range.insertNode(words)
      // The caret moves behind the tag, so that typing goes on after it.
      range.setStartAfter(words)
      range.collapse(true)
      selection.removeAllRanges()
      selection.addRange(range)
      const editing = builder.getEditing()
      // Inserting a node by script fires no input event, so the builder is told of the change
      // here.
      if (editing) builder.trigger('component:input', editing)
      return undefined
    },
  }
}
