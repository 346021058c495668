import { useMutation } from '@tanstack/react-query'
import { openExternal } from '~/packages/core/hosts/openExternal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { callFunction } from '~/packages/db/callFunction'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { writeMoney } from '~/shared/ui/money'
import type { Tone } from '~/shared/ui/tones'

/** How far a print order is, in the order of its way. */
export const printStates: { [status: string]: { label: Text; tone: Tone } | undefined } = {
  pending: { label: text('salesPortal:print.pending', 'On its way to the printer'), tone: 'purple' },
  submitted: { label: text('salesPortal:print.submitted', 'At the printer'), tone: 'blue' },
  mailed: { label: text('salesPortal:print.mailed', 'Sent by email'), tone: 'blue' },
  in_production: { label: text('salesPortal:print.inProduction', 'Being printed'), tone: 'blue' },
  shipped: { label: text('salesPortal:print.shipped', 'Shipped'), tone: 'purple' },
  delivered: { label: text('salesPortal:print.delivered', 'Delivered'), tone: 'green' },
  failed: { label: text('salesPortal:print.failed', 'Refused'), tone: 'red' },
}

type Ordered = { customer_json: Json; totals_json: Json }

export const goodsOf = ({ totals_json }: Ordered): string => {
  const { copies, product } = jsonObject(totals_json)
  return `${Number(copies)} × ${jsonText(product)}`
}

export const buyerOf = ({ customer_json }: Ordered): string => {
  const { company, name } = jsonObject(customer_json)
  return jsonText(company) || jsonText(name)
}

/** Nothing where the shop named no price. */
export const sumOf = ({ totals_json }: Ordered, language: string): string | undefined => {
  const { total, currency } = jsonObject(totals_json)
  return typeof total === 'number' ? writeMoney(total, jsonText(currency), language) : undefined
}

/** Opens what is printed, for whoever sees the order. */
export function usePrintFile() {
  const { t } = useTranslation('salesPortal')
  return useMutation({
    mutationFn: async (id: string) => {
      const { url } = await callFunction('print-order-file', { id })
      await openExternal(resolveMediaSrc(url))
    },
    meta: { failureTitle: t('print.noFile', 'The print file could not be opened') },
  })
}
