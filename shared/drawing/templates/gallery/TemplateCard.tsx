import { LayoutTemplate } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { classes } from '~/shared/ui/classes'
import { Tag } from '~/shared/ui/Tag'
import { InOwnWords } from './InOwnWords'
import { templatePictureAddress } from './templatePictureAddress'
import { useTemplateFacts } from './useTemplateFacts'

const [widest, highest] = [150, 148]

type Props = {
  template: CanvasTemplate
  /** In place of its size and pages. */
  facts?: string
  /** Where there is none that is stored. */
  picture?: ReactNode
  isOpen: boolean
  onOpen: () => void
}

/** A template by its picture, in its true proportions. */
export function TemplateCard({ template, facts: told, picture, isOpen, onOpen }: Props) {
  const { t } = useTranslation('templates')
  const usual = useTemplateFacts(template)
  const facts = told ?? usual
  const { id, name, width, height, thumbnail_url, isDraft } = template
  const scale = Math.min(widest / width, highest / height)
  return (
    <button
      type="button"
      data-template={id}
      aria-current={isOpen || undefined}
      onClick={onOpen}
      className="group block w-full min-w-0 rounded-lg text-start"
    >
      <span
        className={classes(
          'flex h-[180px] items-center justify-center rounded-lg bg-muted',
          isOpen ? 'ring-2 ring-primary' : 'ring-1 ring-border group-hover:ring-input',
        )}
      >
        {thumbnail_url ? (
          <InOwnWords template={template} className="h-[148px] w-[84%]">
            <img
              src={templatePictureAddress(thumbnail_url)}
              alt=""
              width={Math.round(width * scale)}
              height={Math.round(height * scale)}
              loading="lazy"
              decoding="async"
              draggable={false}
              className="h-auto max-w-[84%] rounded-xs bg-card shadow-sm"
            />
          </InOwnWords>
        ) : (
          (picture ?? <LayoutTemplate size={28} aria-hidden className="text-subtle-foreground" />)
        )}
      </span>
      <span className="mt-2.5 flex items-center gap-1.5">
        <span className="truncate text-sm font-medium">{name}</span>
        {isDraft && <Tag>{t('draft', 'Draft')}</Tag>}
      </span>
      <span className="tnum block truncate text-xs text-muted-foreground">{facts}</span>
    </button>
  )
}

/** In the place of a template that is on its way. */
export function TemplateCardSkeleton() {
  return (
    <div aria-hidden className="animate-skeleton">
      <div className="h-[180px] rounded-lg bg-muted" />
      <div className="mt-4 h-2.5 w-3/5 rounded-full bg-muted" />
      <div className="mt-2.5 h-2 w-2/5 rounded-full bg-muted" />
    </div>
  )
}
