import { useMutation, useQuery } from '@tanstack/react-query'
import { ScanText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { findInDocument, NoAnswerError, type EntityType } from './findInDocument'
import type { FoundItem } from './foundItems'

export type FieldValues = { [name: string]: string }

export type DocumentForm = {
  entityType: EntityType
  /** The labels of the form's fields, by their names. The first ones name a record. */
  fields: FieldValues
  /** Which of the fields names the currency of which amounts. It goes along with them, and is nothing by itself. */
  money?: { currency: string; amounts: string[] }
  /** What stands in the form already. */
  existingFormData: { [name: string]: unknown }
  onFieldsExtracted: (values: FieldValues) => void
  /** Takes further records of the document, where the form can make several. */
  onOverflowItems?: (items: FieldValues[]) => void
}

const valuesOf = (item: FoundItem): FieldValues =>
  Object.fromEntries(Object.entries(item).map(([name, { value }]) => [name, value]))

const typedIn = (value: unknown) =>
  typeof value === 'string' ? value.trim() : typeof value === 'number' ? `${value}` : ''

/** Reads a document and shows what it says beside what was typed, which stays unless the person chooses otherwise. */
export function SmartImportDialog({ onClose, ...form }: DocumentForm & { onClose: () => void }) {
  const { t } = useTranslation('reading')
  const { entityType, fields, money, existingFormData, onFieldsExtracted, onOverflowItems } = form
  const provider = useQuery(aiProviderQuery)
  const [chosen, setChosen] = useState<{ [field: string]: boolean }>({})
  const [also, setAlso] = useState<number[]>([])
  const reading = useMutation({
    mutationFn: (file: File) => findInDocument(file, entityType, fields),
    meta: { tellsFailure: true },
  })
  const [main, ...others] = reading.data ?? []
  const isTaken = (name: string): boolean =>
    name === money?.currency
      ? money.amounts.some((amount) => main?.[amount] && isTaken(amount))
      : (chosen[name] ?? !typedIn(existingFormData[name]))
  const currencyOf = (name: string) => (money?.amounts.includes(name) ? main?.[money.currency]?.value : undefined)
  const offered = Object.entries(main ?? {}).filter(([name]) => name !== money?.currency)
  const take = () => {
    if (!main) return
    onFieldsExtracted(Object.fromEntries(Object.entries(valuesOf(main)).filter(([name]) => isTaken(name))))
    if (also.length > 0) onOverflowItems?.(others.filter((_, index) => also.includes(index)).map(valuesOf))
    onClose()
  }
  const problem =
    reading.error instanceof NoAnswerError
      ? t('smartImport.noAnswer', 'The AI did not answer. Try again in a moment')
      : reading.isError
        ? t('smartImport.failed', 'This file could not be read. Try another one, or a photo of it.')
        : reading.data && !main
          ? t('smartImport.nothing', 'Nothing for this form was found in the file')
          : undefined
  return (
    <Dialog
      title={t('smartImport.importFromDocument', 'Import from document')}
      text={main && t('smartImport.choose', 'Choose what you want to use. You can still change it in the form.')}
      onClose={onClose}
      action={main && { label: t('smartImport.take', 'Use these'), onClick: take }}
    >
      <QueryView query={provider} size="panel">
        {(isConnected) =>
          !isConnected ? (
            <EmptyState
              icon={ScanText}
              size="panel"
              title={t('smartImport.noProvider', 'AI is not available here yet')}
              text={t('smartImport.noProviderText', 'Documents can be read once it is.')}
              actions={<MissingAI isSaid />}
            />
          ) : main ? (
            <div className="grid gap-5">
              <ul className="divide-y border-y">
                {offered.map(([name, { value, source }]) => (
                  <li key={name} className="flex items-start gap-3 py-2.5 text-sm">
                    <span className="pt-0.5">
                      <Checkbox
                        hideLabel
                        label={t('smartImport.takeField', 'Use {{field}}', { field: fields[name] })}
                        value={isTaken(name)}
                        onChange={(isOn) => setChosen({ ...chosen, [name]: isOn })}
                      />
                    </span>
                    <span className="w-28 shrink-0 text-muted-foreground">{fields[name]}</span>
                    <span className="min-w-0 flex-1 wrap-anywhere">
                      <span className="block font-medium">{[value, currencyOf(name)].filter(Boolean).join(' ')}</span>
                      {source && source !== value && (
                        <span className="block text-xs text-muted-foreground">
                          {t('smartImport.source', 'From “{{words}}”', { words: source })}
                        </span>
                      )}
                      {typedIn(existingFormData[name]) && (
                        <span className="block text-xs text-amber-text">
                          {t('smartImport.typed', 'In the form: {{value}}', { value: existingFormData[name] })}
                        </span>
                      )}
                    </span>
                  </li>
                ))}
              </ul>
              {onOverflowItems && others.length > 0 && (
                <fieldset className="grid gap-2.5">
                  <legend className="mb-2.5 text-sm font-medium">
                    {t('smartImport.others', 'Also in this document. Create them, too?')}
                  </legend>
                  {others.map((item, index) => {
                    const values = Object.keys(fields).flatMap((name) => item[name]?.value ?? [])
                    return (
                      <Checkbox
                        key={values.join(' ')}
                        label={values.slice(0, 2).join(' ')}
                        help={values.slice(2).join(' · ')}
                        value={also.includes(index)}
                        onChange={(isOn) => setAlso(isOn ? [...also, index] : also.filter((one) => one !== index))}
                      />
                    )
                  })}
                </fieldset>
              )}
            </div>
          ) : (
            <>
              <FileDrop
                label={t('smartImport.document', 'Document')}
                help={t('smartImport.help', 'A PDF, a Word document, or a photo such as one of a business card')}
                accept="image/*,application/pdf,text/plain,.docx"
                maxBytes={20 * 1024 * 1024}
                disabled={reading.isPending}
                problem={problem}
                onFiles={([file]) => file && reading.mutate(file)}
              />
              {reading.isPending && (
                <output className="mt-3 grid gap-2 text-sm text-muted-foreground">
                  {t('smartImport.reading', 'Reading the document…')}
                  <Progress label={t('smartImport.reading', 'Reading the document…')} />
                </output>
              )}
            </>
          )
        }
      </QueryView>
    </Dialog>
  )
}
