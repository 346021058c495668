import { pictureIn, commonAdapter, refOf } from '~/shared/builder/parts/builderAdapter'
import { lastingPicture, pictureWords, tellNotAdded } from '~/shared/builder/pictures'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { BuilderSide } from '~/shared/builder/pages/openPages'
import type { BuilderView } from '~/shared/builder/stage/builderView'
import { filmFrameAddress, filmIdOf } from '~/shared/builder/films'
import type { EditorAdapter } from '~/shared/drawing/panels/editorAdapter'

type Options = { pages: BuilderSide; view: BuilderView; workspaceId: string; add: (markup: string) => void }

/** A film of the known platform in its frame, any other as a film of the browser. */
export function filmMarkup(address: string, id = filmIdOf(address)): string {
  const film = id
    ? `<iframe src="${escapeMarkup(filmFrameAddress(id))}" allowfullscreen></iframe>`
    : `<video src="${escapeMarkup(address)}" controls></video>`
  return `<div class="site-film">${film}</div>`
}

/** How panels that serve every editor reach a website. */
export function createWebsiteAdapter({ pages, view, workspaceId, add }: Options): EditorAdapter {
  const chosenPicture = () => refOf(pictureIn(pages.selected.get()))
  return {
    ...commonAdapter(pages, view, add),
    editorType: 'website',
    addImage(address, name, { width } = {}) {
      const put = (src: string) =>
        add(
          `<img src="${escapeMarkup(src)}" alt="${escapeMarkup(pictureWords(name))}" style="width:${width ? `${width}px` : '100%'};max-width:100%;height:auto">`,
        )
      void lastingPicture(address, name, workspaceId).then(put, tellNotAdded)
    },
    hasPublicFilms: true,
    addVideo: (address, { youtubeVideoId } = {}) => add(filmMarkup(address, youtubeVideoId)),
    addText(words, { fontFamily, fontSize, fontWeight, color, textAlign, lineHeight } = {}) {
      const style = Object.entries({
        'font-family': fontFamily,
        'font-size': fontSize && `${fontSize}px`,
        'font-weight': fontWeight,
        color,
        'text-align': textAlign,
        'line-height': lineHeight,
      })
        .flatMap(([name, value]) => (value ? [`${name}: ${value}`] : []))
        .join('; ')
      add(`<p${style && ` style="${escapeMarkup(style)}"`}>${escapeMarkup(words)}</p>`)
    },
    replaceImage(id, address, name, { brandAssetId, brandAssetClass = '' } = {}) {
      const builder = pages.builder.get()
      const target = pictureIn(builder?.Components.getById(id) ?? pages.selected.get())
      if (!target) return undefined
      if (target.getAttributes()['data-ph-locked'] === 'true') return false
      const put = (src: string) => {
        const element = target.getEl()
        const [width, height] = [element?.offsetWidth ?? 0, element?.offsetHeight ?? 0]
        target.addAttributes({ src, ...(name && { alt: pictureWords(name) }) })
        target.set('src', src)
        target.removeAttributes(['data-brand-asset-id', 'data-brand-asset-class'])
        if (brandAssetId)
          target.addAttributes({ 'data-brand-asset-id': brandAssetId, 'data-brand-asset-class': brandAssetClass })
        // The new one takes the place of the old one, whatever its own shape is.
        if (width && height) target.addStyle({ 'aspect-ratio': `${width} / ${height}`, 'object-fit': 'cover' })
      }
      void lastingPicture(address, name, workspaceId).then(put, tellNotAdded)
      return true
    },
    getSelectedImageElement: chosenPicture,
    updateElementById(id, { text, ...attributes }) {
      const part = pages.builder.get()?.Components.getById(id)
      if (typeof text === 'string') part?.components(escapeMarkup(text))
      if (Object.keys(attributes).length > 0) part?.addAttributes(attributes)
    },
  }
}
