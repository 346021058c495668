import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import type { LegalEntity } from '~/shared/companies/companies'
import { Button } from '~/shared/ui/Button'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Problem } from '~/shared/ui/Problem'
import { Select } from '~/shared/ui/Select'
import { Tabs } from '~/shared/ui/Tabs'
import { TextField } from '~/shared/ui/TextField'
import { dependenciesQuery, findInRegister } from './companiesData'
import { readCompanyFile } from './readCompanyFile'
import type { CompanyFormControl } from './useCompanyForm'

type Props = { control: CompanyFormControl; company: LegalEntity | null }
type Source = 'manual' | 'lookup' | 'document'

/** The three ways to begin. After the automatic ones the form is at hand again. */
export function CompanySources({ control, company }: Props) {
  const { t } = useTranslation('legal')
  const [source, setSource] = useState<Source>('manual')
  const done = () => setSource('manual')
  return (
    <div className="mb-8">
      <div className="max-w-md">
        <Tabs
          variant="segmented"
          label={t('sources', 'How to fill the form')}
          value={source}
          onChange={setSource}
          tabs={[
            { value: 'manual', label: t('source.manual', 'Type it in') },
            { value: 'lookup', label: t('source.lookup', 'Look it up') },
            { value: 'document', label: t('source.document', 'Read a document') },
          ]}
        />
      </div>
      {source === 'lookup' && <RegisterSearch control={control} onDone={done} />}
      {source === 'document' && <DocumentReader control={control} company={company} onDone={done} />}
    </div>
  )
}

function DocumentReader({ control, company, onDone }: Props & { onDone: () => void }) {
  const { t } = useTranslation('legal')
  const dependencies = useQuery({ ...dependenciesQuery(company?.id ?? ''), enabled: company !== null })
  // Holders that are there already would stand there twice.
  const takesShares =
    company === null ||
    (dependencies.data !== undefined && !dependencies.data.some(({ relation }) => /share|cap_table/.test(relation)))
  const reading = useMutation({
    mutationFn: readCompanyFile,
    meta: { tellsFailure: true },
    onSuccess: (document) => {
      if (!document.success) return
      const byPattern = t(
        'byPattern',
        'AI is not available here yet, so only the usual words of such documents were looked for.',
      )
      control.takeFound(document.entity, 'document', document.isByPattern ? byPattern : undefined)
      if (takesShares) control.takeShares(document)
      onDone()
    },
  })
  const problem = reading.data?.error ?? (reading.error ? reasonOf(reading.error) : undefined)
  return (
    <div className="mt-4">
      <FileDrop
        label={t('extract', 'Registry extract')}
        help={t('extractHelp', 'A PDF, typed or scanned, or an image of one')}
        accept="application/pdf,image/*,text/plain"
        maxBytes={20 * 1024 * 1024}
        disabled={reading.isPending}
        problem={reading.isPending ? undefined : problem}
        onFiles={([file]) => file && reading.mutate(file)}
      />
      {reading.isPending && (
        <output className="block mt-2 text-sm text-muted-foreground">{t('reading', 'Reading the document…')}</output>
      )}
    </div>
  )
}

const registerCountries = ['NO', 'GB'] as const

function RegisterSearch({ control, onDone }: { control: CompanyFormControl; onDone: () => void }) {
  const { t, i18n } = useTranslation('legal')
  const names = new Intl.DisplayNames([i18n.language], { type: 'region' })
  const [country, setCountry] = useState(
    () => registerCountries.find((code) => code === control.form.country) ?? registerCountries[0],
  )
  const [text, setText] = useState(control.form.entity_name)
  const search = useMutation({
    mutationFn: () => findInRegister(country, text.trim()),
    meta: { tellsFailure: true },
  })
  const start = () => {
    if (text.trim().length > 1) search.mutate()
  }
  return (
    <div className="mt-4 grid gap-3">
      <div className="grid items-end gap-3 sm:grid-cols-[180px_minmax(0,1fr)_auto]">
        <Select
          label={t('register', 'Register')}
          options={registerCountries.map((value) => ({ value, label: names.of(value) ?? value }))}
          value={country}
          onChange={setCountry}
        />
        <TextField
          label={t('nameOrNumber', 'Name or number')}
          value={text}
          onChange={setText}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            event.preventDefault()
            start()
          }}
        />
        <Button loading={search.isPending} onClick={start}>
          {t('search', 'Search')}
        </Button>
      </div>
      {search.error && <Problem>{reasonOf(search.error)}</Problem>}
      {search.data?.companies.length === 0 && (
        <output className="block text-sm text-muted-foreground">
          {t('noHit', '{{register}} knows no such company', { register: search.data.register })}
        </output>
      )}
      {search.data && search.data.companies.length > 0 && (
        <ul aria-label={search.data.register} className="divide-y rounded-lg border bg-card">
          {search.data.companies.map((found) => (
            <li key={found.crn}>
              <button
                type="button"
                className="ring-inset-focus w-full px-4 py-2.5 text-start hover:bg-hover"
                onClick={() => {
                  control.takeFound(found, 'lookup')
                  onDone()
                }}
              >
                <span className="block font-medium">{found.legalName}</span>
                <span className="block text-sm text-muted-foreground">
                  {[found.crn, found.registeredAddress?.street, found.registeredAddress?.city]
                    .filter(Boolean)
                    .join(' · ')}
                </span>
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
