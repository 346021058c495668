import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type GalleryPlace, galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { LanguageChoice, useTemplateLanguage } from '~/shared/drawing/templates/gallery/LanguageChoice'
import { TemplateCategories } from '~/shared/drawing/templates/gallery/TemplateCategories'
import { TemplateList, useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { TemplatePages } from '~/shared/drawing/templates/gallery/TemplatePages'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { useTemplateTaxonomy } from '~/shared/drawing/templates/gallery/useTemplateTaxonomy'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { SearchField } from '~/shared/ui/SearchField'

type Props = {
  title: string
  text: string
  /** What is done with the chosen one. */
  act: string
  isBusy: boolean
  /** In the language in which it was shown. */
  onUse: (template: CanvasTemplate, language: string) => void
  onClose: () => void
  /** Those that colleagues use most come first. */
  byUse?: boolean
}

/** The gallery of templates within an editor, to choose one of them. */
export function TemplateChoiceDialog(props: Props) {
  const { title, text, act, isBusy, onUse, onClose, byUse } = props
  const { t } = useTranslation('templates')
  const { data: ofWorkspace } = useTemplateTaxonomy()
  const [place, setPlace] = useState<GalleryPlace>(galleryStart)
  const change = (next: Partial<GalleryPlace>) => setPlace((before) => ({ ...before, ...next }))
  const found = useTemplates({ ...place, byUse })
  const opened = found.templates.find(({ id }) => id === place.opened)
  const [wanted, setWanted] = useState<string>()
  const language = useTemplateLanguage(opened ?? {}, wanted)
  return (
    <Dialog
      size="xl"
      title={title}
      text={text}
      onClose={onClose}
      action={opened && { label: act, loading: isBusy, onClick: () => onUse(opened, language) }}
      footer={
        opened && (
          <Button icon={ArrowLeft} variant="ghost" onClick={() => change({ opened: '' })}>
            {t('allTemplates', 'All templates')}
          </Button>
        )
      }
    >
      <div className="-mx-6 -my-4 flex h-[70dvh] flex-col">
        {opened ? (
          <div className="min-h-0 flex-1 overflow-y-auto bg-stage px-6 py-6 sm:px-40">
            {!!opened.languages?.length && (
              <div className="mb-5">
                <LanguageChoice languages={opened.languages} value={language} onChange={setWanted} />
              </div>
            )}
            <TemplatePages id={opened.id} language={language} />
          </div>
        ) : (
          <>
            <div className="shrink-0 px-4 pt-3 pb-1 md:px-6">
              <SearchField
                label={t('search', 'Search templates')}
                value={place.search}
                onChange={(search) => change({ search })}
              />
            </div>
            <TemplateCategories place={place} onChange={change} ofWorkspace={ofWorkspace} />
            <TemplateList found={found} place={place} onChange={change} />
          </>
        )}
      </div>
    </Dialog>
  )
}
