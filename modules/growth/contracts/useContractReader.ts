/*
 * Takes a file through upload, reading and choice to the form. uploadContract stores it and hands
 * its path on, then readContract gets a result and ticks whatever was found. The person changes
 * the ticks through setChosen, and applyExtraction hands over what is still ticked. Nothing here
 * writes the contract itself; that is left to the two callbacks.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { chosenFields, foundFields, notesAppendix, type ReadableField } from './contracts'
import { knownNames } from './contractsData'
import { useContractExtractor, type Extraction } from './useContractExtractor'

export const contractBucket = 'contracts'

/**
 * Fields are kept by name, products and further terms by their position in the result. Positions
 * mean something for one result alone, so the choice is replaced with each new one.
 */
type Chosen = { fields: ReadonlySet<ReadableField>; products: ReadonlySet<number>; customFields: ReadonlySet<number> }
const nothing: Chosen = { fields: new Set(), products: new Set(), customFields: new Set() }

/**
 * The result exists just in the step 'result', so the step has to be checked before it can be
 * used.
 */
type Reading =
  | { step: 'idle' | 'uploading' | 'reading' }
  | { step: 'error'; problem: string }
  | { step: 'result'; result: Extraction; isApplied: boolean }

export type Applied = { patch: Extraction['fields']; notesAppendix?: string }

type Wish = {
  /** In which the form has its amounts. */
  currency: string
  /** The contract to which the document belongs; it need not be stored yet. */
  recordId: string
  /**
   * Gets the path inside the bucket, not an address that can be opened.
   */
  onUploaded: (path: string) => void
  onApply: (applied: Applied) => void
}

/** Stores the document of a contract, reads it, and hands on what the person keeps of that. */
export function useContractReader({ currency, recordId, onUploaded, onApply }: Wish) {
  const { t } = useTranslation('contracts')
  const workspaceId = useWorkspaceId()
  const { extract } = useContractExtractor()
  const [reading, setReading] = useState<Reading>({ step: 'idle' })
  const [chosen, setChosen] = useState(nothing)

  async function readContract(url: string, fileName: string, mimeType: string) {
    setReading({ step: 'reading' })
    try {
      // The known names are fetched first and travel with the document. If that fails, it ends in
      // the same catch as a failed reading.
      const result = await extract({ url, fileName, mimeType, currency, ...(await knownNames(workspaceId)) })
      // Everything found starts out ticked: three products give the positions 0, 1 and 2. A
      // currency found beside a value has no tick of its own.
      setChosen({
        fields: new Set(foundFields(result.fields)),
        products: new Set(result.products.keys()),
        customFields: new Set(result.customFields.keys()),
      })
      setReading({ step: 'result', result, isApplied: false })
    } catch (error) {
      // The error's own reason comes first; the general sentence stands in when there is none.
      const problem = reasonOf(error, '') || t('i18n.failedToReadContract', 'Failed to read the contract.')
      setReading({ step: 'error', problem })
    }
  }

  async function uploadContract(file: File) {
    // The workspace is the first part of the path, so without one there is nowhere to store the
    // file.
    if (!workspaceId) return
    setReading({ step: 'uploading' })
    // Ticks from an earlier document would point at the wrong products.
    setChosen(nothing)
    try {
      // Takes what follows the last dot, in small letters: "Offer.v2.DOCX" gives "docx", and a
      // name without a dot gives "pdf".
      const extension = /\.([^./\\]+)$/.exec(file.name)?.[1]?.toLowerCase() ?? 'pdf'
      // A random name keeps a second upload for the same contract from replacing the first.
      const path = `${workspaceId}/contracts/${recordId}/${crypto.randomUUID()}.${extension}`
      const files = backendClient.storage.from(contractBucket)
      const stored = await files.upload(path, file, { upsert: true, contentType: file.type || undefined })
      // Storage reports a failure in its answer, so it is thrown here to reach the catch.
      if (stored.error) throw stored.error
      // Comes before signing and reading, so the form has the path even if one of those fails.
      onUploaded(path)
      // The link holds for 600 seconds, longer than the 120 the extractor waits for the text.
      const { data } = await files.createSignedUrl(path, 600)
      if (!data?.signedUrl) throw new Error('Failed to sign URL')
      // readContract catches its own errors. A document that can't be read ends in the step
      // 'error' and doesn't count as a failed upload.
      await readContract(data.signedUrl, file.name, file.type || 'application/pdf')
    } catch (error) {
      console.warn('[ContractReader]', error)
      showToast({ kind: 'error', title: t('i18n.failedToUploadDocument', 'Failed to upload document') })
      setReading({ step: 'idle' })
    }
  }

  function applyExtraction() {
    if (reading.step !== 'result') return
    const { result } = reading
    // Works from names, where a ticked value brings its currency along.
    const patch = chosenFields(result.fields, chosen.fields)
    const products = result.products.filter((_one, index) => chosen.products.has(index))
    const customFields = result.customFields.filter((_one, index) => chosen.customFields.has(index))
    // The appendix is undefined when no product and no term is ticked.
    onApply({ patch, notesAppendix: notesAppendix(t, products, customFields) })
    // The result stays in place and is just marked, so the view can go on showing it.
    setReading({ ...reading, isApplied: true })
    // Value and currency count as one here, since they share a tick.
    const count = chosen.fields.size + products.length + customFields.length
    // It goes soon: on small windows it lies over the button that comes next.
    showToast({ title: t('i18n.appliedAiContractData', 'Applied {{count}} AI detail(s)', { count }), duration: 2000 })
  }

  return { reading, chosen, setChosen, uploadContract, applyExtraction }
}
