import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { decideFlow, previewVariant, screenOf, variantOf, type FlowDecision } from './flowDecision'
import { keptFlowOfBrand, resolvedFlowQuery } from './flowsData'

/** A page waits no longer than this to learn how it should look. */
const patience = 1500

function usePatience(): boolean {
  const [isOver, setOver] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setOver(true), patience)
    return () => clearTimeout(timer)
  }, [])
  return isOver
}

/** Whether a page on the way in looks and speaks as a flow of the brand wants it. */
export function useOnboardingFlow(path: string, query: URLSearchParams, brandSlug: string): FlowDecision {
  const isImpatient = usePatience()
  const shown = previewVariant(path, query)
  const preset = query.get('preset') ?? ''
  const brand = brandSlug.trim()
  const [kept] = useState(() => (brand ? keptFlowOfBrand(brand, new Date()) : undefined))
  const ofPreset = useQuery({ ...resolvedFlowQuery({ preset }), enabled: shown !== undefined && preset !== '' })
  const ofBrand = useQuery({ ...resolvedFlowQuery({ brand }), enabled: !shown && brand !== '' })

  if (shown) return { status: 'active', variant: shown, flow: ofPreset.data ?? undefined }
  if (!brand) return { status: 'inactive' }
  if (kept === undefined && ofBrand.isPending && !isImpatient) return { status: 'pending' }
  return decideFlow(ofBrand.data === undefined ? kept : ofBrand.data, variantOf(path, query), screenOf(path))
}
