import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Button } from '~/shared/ui/Button'
import { formatOf, type TemplateBundle } from './templateBundle'
import { useBeginBundle } from './useBeginBundle'

const pictureHeight = 48

/** Templates that belong together, with one button for all of them. */
export function BundleRow({ bundle }: { bundle: TemplateBundle }) {
  const { t, i18n } = useTranslation('studio')
  const { mutate: begin, isPending } = useBeginBundle(bundle)
  const { name, templates } = bundle
  const formats = templates.map((template) => {
    const format = formatOf(template)
    return format ? t(format.key, format.english) : template.name
  })
  const list = new Intl.ListFormat(i18n.language, { type: 'conjunction' }).format(new Set(formats))
  return (
    <section aria-label={name} className="mx-4 mt-6 flex flex-wrap items-center gap-x-5 gap-y-3 border-y py-4 md:mx-6">
      <div aria-hidden className="flex gap-3">
        {templates.map(({ id, width, height, thumbnail_url }) => (
          <span
            key={id}
            className="overflow-hidden rounded-xs bg-muted shadow-xs"
            style={{ height: pictureHeight, width: (pictureHeight * width) / height }}
          >
            {thumbnail_url && (
              <img
                src={toRenderImageUrl(resolveMediaSrc(thumbnail_url), 240)}
                alt=""
                className="size-full object-cover"
              />
            )}
          </span>
        ))}
      </div>
      <div className="min-w-40 flex-1">
        <h2 className="text-sm font-medium">{list.charAt(0).toLocaleUpperCase() + list.slice(1)}</h2>
        <p className="text-xs text-muted-foreground">
          {t('bundles.text', '“{{name}}”, together in one folder', { name })}
        </p>
      </div>
      <Button loading={isPending} onClick={() => begin()}>
        {t('bundles.begin', 'Begin all {{count}}', { count: templates.length })}
      </Button>
    </section>
  )
}
