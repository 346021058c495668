import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { TextLink } from '~/shared/ui/TextLink'
import { TemplateCard, TemplateCardSkeleton } from '~/shared/drawing/templates/gallery/TemplateCard'
import { detectOrientation } from './detectOrientation'
import { SideScroller } from './SideScroller'

type Props = {
  title: string
  /** Its title stands elsewhere. */
  isUntitled?: boolean
  /** Where there is more of the same. */
  href?: string
  /** Undefined while they are on their way. */
  templates: CanvasTemplate[] | undefined
  opened: string
  onOpen: (id: string) => void
}

/** Where most templates stand upright, more of them have room. */
const widths = { portrait: 'md:w-44', landscape: 'md:w-52', mixed: 'md:w-52' }

/** Templates in a row, below what they have in common. */
export function TemplateRail({ title, isUntitled, href, templates, opened, onOpen }: Props) {
  const { t } = useTranslation('studio')
  if (templates?.length === 0) return null
  const place = `w-38 shrink-0 snap-start ${widths[detectOrientation(templates ?? [])]}`
  return (
    <section aria-label={title}>
      {!isUntitled && (
        <h2 className="heading mb-3 text-lg">
          {href ? (
            <TextLink isPlain to={href}>
              {title}
            </TextLink>
          ) : (
            title
          )}
        </h2>
      )}
      <SideScroller label={t('templates.inRow', 'Templates: {{title}}', { title })} className="gap-4">
        {templates
          ? templates.map((template) => (
              <li key={template.id} className={place}>
                <TemplateCard
                  template={template}
                  isOpen={template.id === opened}
                  onOpen={() => onOpen(template.id === opened ? '' : template.id)}
                />
              </li>
            ))
          : Array.from({ length: 5 }, (_, index) => (
              <li key={index} className={place}>
                <TemplateCardSkeleton />
              </li>
            ))}
      </SideScroller>
    </section>
  )
}
