import { Languages } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { TemplatePreview } from '~/shared/drawing/templates/gallery/TemplatePreview'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { usePublishTemplates } from './ChosenTemplates'
import { TranslationSheet } from './TranslationSheet'
import type { ManagedPlaces } from './useManagedPlaces'

type Props = { places: ManagedPlaces; found: ReturnType<typeof useTemplates> }

/** The template that is looked at, with what its keeper does with it. */
export function ManagedPreview({ places: { shown, change }, found: { templates } }: Props) {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const publishing = usePublishTemplates()
  const [isTranslating, setTranslating] = useState(false)
  const at = templates.findIndex(({ id }) => id === shown.opened)
  const opened = templates[at]
  if (!opened) return null
  const { id, isDraft } = opened
  return (
    <>
      <TemplatePreview
        template={opened}
        previous={templates[at - 1]}
        next={templates[at + 1]}
        onOpen={(next) => change({ opened: next })}
        actions={
          <>
            <IconButton icon={Languages} label={t('translate', 'Translate')} onClick={() => setTranslating(true)} />
            <Button onClick={() => void navigate(`/create/editor?template=${id}`)}>{t('edit', 'Edit template')}</Button>
            <Button
              variant="primary"
              loading={publishing.isPending}
              onClick={() => publishing.mutate({ ids: [id], publish: isDraft })}
            >
              {isDraft ? t('publish', 'Publish') : t('takeBack', 'Move to draft')}
            </Button>
          </>
        }
      />
      {isTranslating && <TranslationSheet template={opened} onClose={() => setTranslating(false)} />}
    </>
  )
}
