import { useMutation } from '@tanstack/react-query'
import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { type GalleryPlace, galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { TemplateCategories } from '~/shared/drawing/templates/gallery/TemplateCategories'
import { TemplateList, useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { TemplatePages } from '~/shared/drawing/templates/gallery/TemplatePages'
import { fetchTemplateContent } from '~/shared/drawing/templates/templateContent'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { SearchField } from '~/shared/ui/SearchField'
import { showToast } from '~/shared/ui/showToast'

type Props = { editor: CanvasEditor; onClose: () => void }

/** Chooses another template for the open design, which keeps what people have put into it. */
export function ChangeTemplateDialog({ editor, onClose }: Props) {
  const { t } = useTranslation('templates')
  const [place, setPlace] = useState<GalleryPlace>(galleryStart)
  const change = (next: Partial<GalleryPlace>) => setPlace((before) => ({ ...before, ...next }))
  const found = useTemplates(place)
  const opened = found.templates.find(({ id }) => id === place.opened)
  const swap = useMutation({
    mutationFn: async (id: string) => {
      const { source_template_id: former } = editor.design.metadata.get()
      const [template, began] = await Promise.all([
        fetchTemplateContent(id),
        // It may be gone by now. Then all that lies on the pages counts as the person's own.
        former ? fetchTemplateContent(former).catch(() => undefined) : undefined,
      ])
      if (!template?.pages.length) throw new Error(t('unreadable', 'This template cannot be read'))
      editor.swapTemplate(template, began?.pages)
    },
    onSuccess: () => {
      showToast({
        title: t('changed', 'The design has another template'),
        action: { label: t('common:undo', 'Undo'), onClick: editor.design.undo },
      })
      onClose()
    },
    meta: { failureTitle: t('notChanged', 'The template could not be changed') },
  })
  return (
    <Dialog
      size="xl"
      title={t('change', 'Change template')}
      text={t('changeText', 'Your texts, your pictures and what you have added move over.')}
      onClose={onClose}
      action={
        opened && { label: t('use', 'Use template'), loading: swap.isPending, onClick: () => swap.mutate(opened.id) }
      }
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
            <TemplatePages id={opened.id} />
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
            <TemplateCategories place={place} onChange={change} />
            <TemplateList found={found} place={place} onChange={change} />
          </>
        )}
      </div>
    </Dialog>
  )
}
