import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import { documentTypeKeys, documentTypes, type DocumentType } from '~/shared/documents/documentTypes'
import { isLandscape } from '~/shared/documents/drawDocument'
import { defaultSetId, findTemplateSet, templateSets, type TemplateSet } from '~/shared/documents/templateSets'
import { classes } from '~/shared/ui/classes'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { useToday } from '~/shared/ui/useToday'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { drawSample, type SampleKind } from './drawSample'

/** Each style with a brand that has everything, and with one that has nothing. */
export function Styles() {
  const { t } = useTranslation('papers')
  const today = useToday()
  const [setId, setSetId] = useState<string>(defaultSetId)
  const [type, setType] = useState<DocumentType | 'mail'>('invoice')
  const [brand, setBrand] = useState<SampleKind>('full')
  const [company, setCompany] = useState<SampleKind>('full')
  const chosen = findTemplateSet(setId) ?? templateSets[0]!
  const draw = (set: TemplateSet) => drawSample({ set, type, brand, company, today })
  return (
    <div className="grid items-start gap-6 lg:grid-cols-[280px_1fr]">
      <ul className="grid grid-cols-3 gap-3 lg:grid-cols-2">
        {templateSets.map((set) => (
          <li key={set.id} className="relative">
            <WhenSeen
              className={classes(
                'aspect-[1/1.414] overflow-hidden rounded-md border bg-card',
                set.id === setId && 'ring-2 ring-primary',
              )}
            >
              {() => (
                <DocumentPreview
                  key={type}
                  isThumbnail
                  title={t(set.title.key, set.title.english)}
                  markup={draw(set)}
                  isLandscape={isLandscape(type)}
                />
              )}
            </WhenSeen>
            <button
              type="button"
              aria-pressed={set.id === setId}
              onClick={() => setSetId(set.id)}
              className="mt-1 block w-full truncate rounded-md text-start text-sm font-medium after:absolute after:inset-0"
            >
              {t(set.title.key, set.title.english)}
            </button>
          </li>
        ))}
      </ul>
      <section aria-label={t(chosen.title.key, chosen.title.english)} className="min-w-0">
        <h2 className="heading text-xl">{t(chosen.title.key, chosen.title.english)}</h2>
        <p className="mt-1 text-sm text-muted-foreground">{t(chosen.description.key, chosen.description.english)}</p>
        <div className="my-4 grid items-end gap-4 sm:grid-cols-3">
          <Select
            label={t('type', 'Kind of document')}
            value={type}
            onChange={setType}
            options={[
              ...documentTypeKeys.map((key) => ({
                value: key,
                label: t(documentTypes[key].label.key, documentTypes[key].label.english),
              })),
              { value: 'mail' as const, label: t('console.mail', 'Email with a button') },
            ]}
          />
          <SegmentedRadioGroup
            label={t('console.brand', 'Brand')}
            value={brand}
            onChange={setBrand}
            options={[
              { value: 'full', label: t('console.full', 'Complete') },
              { value: 'bare', label: t('console.bare', 'Empty') },
            ]}
          />
          <SegmentedRadioGroup
            label={t('console.company', 'Company')}
            value={company}
            onChange={setCompany}
            options={[
              { value: 'full', label: t('console.full', 'Complete') },
              { value: 'bare', label: t('console.gaps', 'With gaps') },
            ]}
          />
        </div>
        <DocumentPreview
          key={`${type}`}
          title={t('sales:documentPreview', 'Document preview')}
          markup={draw(chosen)}
          isLandscape={isLandscape(type)}
          className="rounded-md border shadow-xs"
        />
      </section>
    </div>
  )
}
