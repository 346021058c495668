/*
 * Draws two groups of toggle buttons: kinds of business, and below them the templates of the
 * chosen kind, followed by a blank page. It holds no choice of its own: `kind` and `value` come in
 * as props, and a click hands the new one to the caller, who must pass it back before a button
 * looks pressed. The kind narrows the templates on display but does not touch `value`, so a chosen
 * template can be out of sight and still be chosen.
 */
import { File } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { templateCategories, type WebsiteTemplate } from '~/modules/websites/templates/websiteTemplates'
import { classes } from '~/shared/ui/classes'
import { TemplateThumbnail } from './TemplateThumbnail'

type Props = {
  templates: WebsiteTemplate[]
  /**
   * Either `all` or an id that is compared with the subcategory of each template.
   */
  kind: string
  onKind: (kind: string) => void
  /** The slug of a template; empty for a blank page. */
  value: string
  onChange: (slug: string) => void
}

/**
 * The frame belongs to the first child, which must be a span: both the thumbnail and the ground of
 * the blank page are one. It is there from the start but transparent, so nothing shifts when
 * hovering or pressing colours it.
 */
const card =
  'grid w-full gap-1.5 text-start text-sm outline-offset-2 [&>span:first-child]:rounded-md [&>span:first-child]:border-2 [&>span:first-child]:border-transparent hover:[&>span:first-child]:border-border aria-pressed:[&>span:first-child]:border-primary'

/** The kind of business, and the page with which its site begins. */
export function TemplateChoice({ templates, kind, onKind, value, onChange }: Props) {
  const { t } = useTranslation('sites')
  // Templates of the workspace pass whatever their category, others only as landing pages; the
  // kind then applies to both.
  const shown = templates.filter(
    ({ category, subcategory, origin }) =>
      (category === 'landing' || origin === 'workspace') && (kind === 'all' || subcategory === kind),
  )
  return (
    <div className="grid min-w-0 grid-cols-[minmax(0,1fr)] content-start gap-4">
      <fieldset className="-mx-1 flex min-w-0 gap-1.5 overflow-x-auto px-1 py-1 sm:flex-wrap">
        <legend className="sr-only">{t('new.kind', 'Kind of business')}</legend>
        {templateCategories.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            aria-pressed={kind === id}
            onClick={() => onKind(id)}
            className="h-7 shrink-0 rounded-full border border-border px-3 text-sm hover:bg-hover aria-pressed:border-foreground aria-pressed:bg-foreground aria-pressed:text-background"
          >
            {t(label.key, label.english)}
          </button>
        ))}
      </fieldset>
      <fieldset className="grid min-w-0 grid-cols-2 gap-x-4 gap-y-5 sm:grid-cols-3">
        <legend className="sr-only">{t('new.template', 'Template')}</legend>
        {shown.map(({ id, slug, name, thumbnail, colorPalette }) => (
          <button key={id} type="button" aria-pressed={value === slug} onClick={() => onChange(slug)} className={card}>
            <TemplateThumbnail thumbnailUrl={thumbnail} />
            <span className="flex items-center gap-2">
              <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
              {colorPalette && (
                <span aria-hidden className="flex shrink-0 -space-x-1">
                  {[...colorPalette.brand, ...colorPalette.accent].slice(0, 4).map((color) => (
                    <span
                      key={color}
                      className="size-3.5 rounded-full border border-card"
                      style={{ background: color }}
                    />
                  ))}
                </span>
              )}
            </span>
          </button>
        ))}
        <button type="button" aria-pressed={value === ''} onClick={() => onChange('')} className={classes(card)}>
          <span className="flex aspect-4/3 items-center justify-center bg-muted text-muted-foreground">
            <File size={28} aria-hidden />
          </span>
          <span className="font-medium">{t('new.blank', 'Blank page')}</span>
        </button>
      </fieldset>
    </div>
  )
}
