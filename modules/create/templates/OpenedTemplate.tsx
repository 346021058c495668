import { Copy } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { LanguageChoice, useTemplateLanguage } from '~/shared/drawing/templates/gallery/LanguageChoice'
import { TemplatePages } from '~/shared/drawing/templates/gallery/TemplatePages'
import { TemplatePreview } from '~/shared/drawing/templates/gallery/TemplatePreview'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { fillAddress } from './fill/fillAddress'
import { useDuplicateTemplate } from './useDuplicateTemplate'

type Props = {
  template: CanvasTemplate
  previous?: CanvasTemplate
  next?: CanvasTemplate
  canMake: boolean
  onOpen: (id: string) => void
  onBegin: (template: CanvasTemplate, language?: string) => void
}

/** A template with its pages, in the language in which a design begins from it. */
export function OpenedTemplate({ template, canMake, onOpen, onBegin, ...neighbours }: Props) {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const { duplicate, isDuplicating } = useDuplicateTemplate(onOpen)
  const [wanted, setWanted] = useState<string>()
  const language = useTemplateLanguage(template, wanted)
  const { id, isOwn, languages = [] } = template
  return (
    <TemplatePreview
      template={template}
      {...neighbours}
      onOpen={onOpen}
      actions={
        canMake && (
          <>
            {isOwn && (
              <>
                <IconButton
                  icon={Copy}
                  label={t('duplicate', 'Duplicate template')}
                  loading={isDuplicating}
                  onClick={() => duplicate(template)}
                />
                <Button onClick={() => void navigate(`/create/editor?template=${id}`)}>
                  {t('edit', 'Edit template')}
                </Button>
              </>
            )}
            <Button onClick={() => void navigate(fillAddress([id], wanted && language))}>
              {t('fillIn', 'Fill in')}
            </Button>
            <Button variant="primary" onClick={() => onBegin(template, wanted && language)}>
              {t('use', 'Use template')}
            </Button>
          </>
        )
      }
    >
      {languages.length > 0 && (
        <div className="mb-5">
          <LanguageChoice languages={languages} value={language} onChange={setWanted} />
        </div>
      )}
      <TemplatePages key={id} id={id} language={language} />
    </TemplatePreview>
  )
}
