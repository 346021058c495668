import { Suspense } from 'react'
import { isFile } from '~/modules/brand/services/templateFields/templateField'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { FormSection } from '~/shared/ui/FormSection'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { usePlaceholderForm } from './usePlaceholderForm'

const FillField = lazyPart(() =>
  import('~/modules/brand/services/templateFields/form/FillField').then((file) => file.FillField),
)

/** What templates of the brand get of the person: words, colours, pictures and films. */
export function PlaceholderFields({ fields }: Pick<ReturnType<typeof usePlaceholderForm>, 'fields'>) {
  const { t } = useTranslation('ui-settings')
  const keys = fields.flatMap(({ field, text }) => (isFile(field) && text && !resolveMediaSrc(text) ? text : []))
  const { urls } = useBatchSignedUrls(keys)
  if (fields.length === 0) return null
  return (
    <div className="border-t pt-6">
      <FormSection
        title={t('placeholders.title', 'Your words for templates')}
        text={t('placeholders.text', 'Templates of your brand fill these in for you')}
      >
        <Suspense fallback={<Skeleton rows={fields.length} size="panel" />}>
          {fields.map(({ field, text, name, onChange }) => (
            <FillField
              key={field.key}
              field={field}
              value={text}
              isOwn={text !== ''}
              src={isFile(field) ? resolveMediaSrc(text) || urls[text] : undefined}
              picture={name ? { name } : undefined}
              isKept={false}
              isNeeded={false}
              isMissed={false}
              onChange={(next, picture) => onChange(next ?? '', picture?.name)}
              onFocus={() => undefined}
            />
          ))}
        </Suspense>
      </FormSection>
    </div>
  )
}
