import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fontStylesheet } from '~/packages/core/documents/webFonts'
import { offerWorkspaceFonts } from '~/shared/fonts/workspaceFonts'
import { cleanBuiltMarkup } from './cleanBuilt'

type Props = {
  html: string
  css: string
  className?: string
  /** Lets people select text and scroll. */ isReadable?: boolean
}

/** Pages name their typefaces, and the document around them has to know these. */
const fonts = `<link rel="stylesheet" href="${fontStylesheet('Manrope')}">`

const resting = 'body{margin:0;overflow:auto;pointer-events:none;user-select:none}'

/** A page as it will be, which nobody can use: nothing in it runs, and no link leads away. */
export function PagePreviewFrame({ html, css, className, isReadable }: Props) {
  const { t } = useTranslation('builder')
  const page = useMemo(
    () =>
      `<!doctype html><html><head><meta charset="UTF-8"><meta name="viewport" content="width=device-width, initial-scale=1.0">${fonts}<style>${css.replace(/<\/style/gi, '<\\/style')}</style><style>${isReadable ? 'body{margin:0}a,button,input,textarea{pointer-events:none}' : resting}</style></head><body>${cleanBuiltMarkup(html)}</body></html>`,
    [html, css, isReadable],
  )
  return (
    <iframe
      title={t('i18n.pagePreview', 'Page preview')}
      sandbox="allow-same-origin"
      {...(!isReadable && { tabIndex: -1 })}
      srcDoc={page}
      onLoad={({ currentTarget: { contentDocument } }) => contentDocument && void offerWorkspaceFonts(contentDocument)}
      className={className}
    />
  )
}
