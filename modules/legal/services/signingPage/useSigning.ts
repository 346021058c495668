import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { isPicture, type SigningField } from '~/packages/core/signing/openedSigning'
import { errorMessageOf } from '~/packages/db/backendError'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { forgetProgress, isMissing, keepAnswer, nextMissing, withProgress } from './signingFields'

export type SigningOptions = {
  fields: SigningField[]
  /** The ids of the fields as the person is led through them. */
  navigationOrder: string[]
  signer: { name: string; email: string }
  /** Opens attached files again. */
  accessToken?: string
  /** That the person has shown who they are, where that is asked. */
  proof?: string
  /** In place of both: what a browser got whose visitor has confirmed their address. */
  visit?: string
  /** Under which the device keeps what is filled in, until the person is done. */
  localProgressKey?: string
  onComplete: (fields: SigningField[]) => Promise<void>
  onDecline?: (reason: string) => Promise<void>
}

/** What is told last takes the place of what was told before. */
const toastId = 'signing'
const tell = (title: string) => showToast({ id: toastId, kind: 'error', title, duration: 6000 })

/** All that a person does on the page on which they sign. */
export function useSigning(options: SigningOptions) {
  const { navigationOrder: order, signer, accessToken, proof, visit, localProgressKey, onComplete, onDecline } = options
  const { t } = useTranslation('signing')
  const [fields, setFields] = useState(() => withProgress(options.fields, localProgressKey, signer))
  const [current, setCurrent] = useState(() => Math.max(0, nextMissing(fields, order)))
  const [asked, setAsked] = useState(0)
  const [addresses, setAddresses] = useState<Partial<Record<string, string>>>({})

  const fill = (id: string, value: string) => {
    const next = fields.map((field) => (field.id === id ? { ...field, value } : field))
    setFields(next)
    const field = fields.find((one) => one.id === id)
    if (field) keepAnswer(field, value, localProgressKey)
    return next
  }
  /** Fills a field in and leads on to the next one that is empty. */
  const fillAndGoOn = (id: string, value: string) => {
    const at = order.indexOf(id)
    const next = nextMissing(fill(id, value), order, at)
    setCurrent(next === -1 ? at : next)
  }

  const complete = useMutation({
    mutationFn: () => onComplete(fields),
    onSuccess: () => {
      closeToast(toastId)
      forgetProgress(localProgressKey)
    },
    onError: (error) => {
      console.error('Signing error:', error)
      tell(
        isNetworkFailure(error)
          ? t('offline', 'No connection. What you filled in is still here: press Finish again in a moment')
          : errorMessageOf(error, '') || t('signingExperience.failedToComplete', 'Failed to complete signing'),
      )
    },
    meta: { tellsFailure: true },
  })
  const finish = () => {
    const count = fields.filter(isMissing).length
    if (count === 0) return complete.mutate()
    tell(
      t('signLinkSigning.completeAllRequired', 'Please complete all required fields ({{count}} remaining)', { count }),
    )
    setCurrent(nextMissing(fields, order))
    // It may be the current one already, out of sight.
    setAsked((times) => times + 1)
  }

  const decline = useMutation({
    mutationFn: async (reason: string) => onDecline?.(reason),
    onSuccess: () => forgetProgress(localProgressKey),
    onError: (error) => {
      console.error('Decline error:', error)
      tell(t('i18n.failedToDecline', 'Failed to decline'))
    },
    meta: { tellsFailure: true },
  })

  /** Opens an attached file. The tab comes first: one that opens after an answer would be blocked. */
  const openFile = async ({ value }: SigningField) => {
    const known = addresses[value] ?? (/^(https?:\/\/|blob:)/i.test(value) ? value : undefined)
    if (known) return void window.open(known, '_blank', 'noopener')
    const tab = window.open('', '_blank')
    try {
      if (!accessToken && !visit) throw new Error('Missing signing token')
      const body = visit ? { visit, storageKey: value } : { accessToken, proof, storageKey: value }
      const { url } = await callAsVisitor<{ url?: string }>('/functions/v1/signer-generate-signed-url', body)
      if (!url) throw new Error('No preview URL returned')
      setAddresses((all) => ({ ...all, [value]: url }))
      if (tab) tab.location.href = url
    } catch (error) {
      tab?.close()
      console.error('Failed to get signed URL:', error)
      tell(t('signingExperience.unableToOpenFile', 'Unable to open file - please try re-uploading'))
    }
  }

  return {
    fields,
    progressKey: localProgressKey,
    current: fields.find(({ id }) => id === order[current]),
    place: current,
    /** How often somebody was led to what is missing. */
    asked,
    goTo: (id: string) => {
      closeToast(toastId)
      setCurrent(order.indexOf(id))
    },
    goOn: () => setCurrent(Math.max(0, nextMissing(fields, order, current))),
    fillAndGoOn,
    clear: (id: string) => void fill(id, ''),
    /** A signature that stands elsewhere on the document is placed again without drawing it anew. */
    signatureLike: ({ type }: SigningField) =>
      fields.find((field) => field.type === type && field.value && isPicture(field))?.value,
    finish,
    isFinishing: complete.isPending,
    decline,
    openFile,
  }
}

export type Signing = ReturnType<typeof useSigning>
