import { useMutation, useQuery } from '@tanstack/react-query'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countTemplateUse } from '~/shared/drawing/templates/countTemplateUse'
import { photoTemplatesQuery, readPhotoTemplate } from './photoTemplates'
import { TemplateTile } from './TemplateTile'

type Props = {
  workspaceId: string
  size?: { width: number; height: number }
  onTemplate: (content: PhotoContent, name: string) => void
  className: string
  /** Above them, where they stand among other things. */
  title?: string
}

/** The templates for photos; nothing where there are none. */
export function TemplateTiles({ workspaceId, size, onTemplate, className, title }: Props) {
  const { t } = useTranslation('photos')
  const { data: templates = [] } = useQuery(photoTemplatesQuery(workspaceId))
  const apply = useMutation({
    mutationFn: readPhotoTemplate,
    meta: { failureTitle: t('templates.notRead', 'The template could not be read') },
  })
  if (templates.length === 0) return null
  const list = (
    <ul className={className}>
      {templates.map((template) => (
        <li key={template.id}>
          <TemplateTile
            template={template}
            size={size}
            applying={apply.isPending ? apply.variables : undefined}
            onApply={() =>
              apply.mutate(template.id, {
                onSuccess: (content) => {
                  countTemplateUse(template.id, workspaceId)
                  onTemplate(content, template.title_en ?? template.name)
                },
              })
            }
          />
        </li>
      ))}
    </ul>
  )
  if (!title) return list
  return (
    <section aria-label={title} className="pt-10">
      <h2 className="heading pb-3 text-lg">{title}</h2>
      {list}
    </section>
  )
}
