import type { Component } from 'grapesjs'
import { mailRow } from '~/modules/newsletters/blocks/newsletterBlocks'
import { commonAdapter, pictureIn, refOf } from '~/modules/websites/services/builderAdapter'
import { lastingPicture, tellNotAdded } from '~/modules/websites/services/pictures'
import { placeholderPicture } from '~/modules/websites/services/placeholderPicture'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { BuilderSide } from '~/shared/builder/pages/openPages'
import type { BuilderView } from '~/shared/builder/stage/builderView'
import { filmIdOf } from '~/shared/builder/films'
import type { EditorAdapter } from '~/shared/drawing/panels/editorAdapter'

type Options = { pages: BuilderSide; view: BuilderView; workspaceId: string; add: (markup: string) => void }

export type EmailAdapter = EditorAdapter & { insertMergeTag: (tag: string) => void }

/** No mail shows a film: its picture leads there. */
export function filmLink(address: string, id = filmIdOf(address), thumbnail?: string): string {
  const href = id ? `https://www.youtube.com/watch?v=${encodeURIComponent(id)}` : address
  const still =
    thumbnail ??
    (id ? `https://img.youtube.com/vi/${encodeURIComponent(id)}/hqdefault.jpg` : placeholderPicture(600, 340))
  return `<table role="presentation" width="100%" cellpadding="0" cellspacing="0" border="0"><tbody><tr><td align="center" style="padding:16px 0"><a href="${escapeMarkup(href)}" target="_blank" rel="noopener" style="display:block;position:relative;text-decoration:none;line-height:0"><img src="${escapeMarkup(still)}" alt="Video" style="width:100%;max-width:100%;height:auto;display:block;border-radius:12px"><span style="position:absolute;top:50%;left:50%;width:64px;height:64px;margin:-32px 0 0 -32px;border-radius:50%;background:rgba(0,0,0,0.7);color:#ffffff;font-size:28px;line-height:64px;text-align:center">&#9654;</span></a></td></tr></tbody></table>`
}

/** Whether a picture is still to come. */
export const isPlaceholderImg = (part: Component): boolean => {
  const src = String(part.getAttributes().src ?? part.get('src') ?? '').trim()
  return part.get('tagName') === 'img' && (!src || src.startsWith('data:image/svg+xml'))
}

/** How panels that serve every editor reach a mail. */
export function createEmailAdapter({ pages, view, workspaceId, add }: Options): EmailAdapter {
  const addText: EditorAdapter['addText'] = (words, style = {}) => {
    const { fontFamily = "'Golos Text', Arial, sans-serif", fontSize = 16, fontWeight = 400 } = style
    const { color = '#000000', textAlign = 'left', lineHeight = '1.5' } = style
    const css = `font-family:${fontFamily};font-size:${fontSize}px;font-weight:${fontWeight};color:${color};text-align:${textAlign};line-height:${lineHeight};margin:0;padding:0`
    add(mailRow(`<p style="${escapeMarkup(css)}">${escapeMarkup(words)}</p>`, 'padding:8px 16px'))
  }
  return {
    ...commonAdapter(pages, view, add),
    editorType: 'email',
    linksFilms: true,
    addText,
    addImage(address, name) {
      const put = (src: string) =>
        add(
          mailRow(
            `<img src="${escapeMarkup(src)}" alt="${escapeMarkup(name)}" style="display:block;width:100%;height:auto">`,
            'padding:0',
          ),
        )
      void lastingPicture(address, name, workspaceId).then(put, tellNotAdded)
    },
    addVideo: (address, { youtubeVideoId, thumbnailUrl } = {}) => add(filmLink(address, youtubeVideoId, thumbnailUrl)),
    replaceImage(id, address, name) {
      const target = pictureIn(pages.builder.get()?.Components.getById(id) ?? pages.selected.get())
      if (!target) return undefined
      const put = (src: string) => {
        target.addAttributes({ src, ...(name && { alt: name }) })
        target.set('src', src)
      }
      void lastingPicture(address, name, workspaceId).then(put, tellNotAdded)
      return true
    },
    getSelectedImageElement: () => refOf(pictureIn(pages.selected.get())),
    /** Where somebody writes it goes to the caret, else into a row of its own. */
    insertMergeTag(tag) {
      const token = tag.startsWith('{{') ? tag : `{{${tag}}}`
      const builder = pages.builder.get()
      const selection = builder?.Canvas.getDocument()?.getSelection()
      if (!builder?.getModel().isEditing() || !selection?.rangeCount) return addText(token)
      const range = selection.getRangeAt(0)
      const words = range.startContainer.ownerDocument?.createTextNode(token)
      if (!words) return undefined
      range.deleteContents()
      range.insertNode(words)
      range.setStartAfter(words)
      range.collapse(true)
      selection.removeAllRanges()
      selection.addRange(range)
      const editing = builder.getEditing()
      if (editing) builder.trigger('component:input', editing)
      return undefined
    },
  }
}
