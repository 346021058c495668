import { type ReactNode, Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { languageOfTag } from '~/packages/core/languages/formats'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { WhenSeen } from '~/shared/ui/WhenSeen'

const DrawnTemplate = lazyPart(() => import('./DrawnTemplate').then((file) => file.DrawnTemplate))

type Props = {
  template: CanvasTemplate
  /** The room that it has. */
  className: string
  /** Its stored picture. */
  children: ReactNode
}

/** Pictures of the templates that everybody has are stored with English words: others see them drawn as they will get them. */
export function InOwnWords({ template, className, children }: Props) {
  const { i18n } = useTranslation()
  const language = languageOfTag(i18n.language)
  if (template.isOwn || language === 'en' || !template.languages?.includes(language)) return children
  return (
    <WhenSeen className={className}>
      {() => (
        <Suspense>
          <DrawnTemplate id={template.id} language={language} picture={children} />
        </Suspense>
      )}
    </WhenSeen>
  )
}
