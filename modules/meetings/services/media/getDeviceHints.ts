type Hints = { cores?: number; memoryGb?: number; isMobile?: boolean }

/** How much this machine can bear, as far as the browser tells. */
export function getDeviceHints(): Hints {
  if (typeof navigator === 'undefined') return {}
  const known = navigator as Navigator & { deviceMemory?: number; userAgentData?: { mobile?: unknown } }
  const said = known.userAgentData?.mobile
  return {
    cores: known.hardwareConcurrency,
    memoryGb: known.deviceMemory,
    isMobile: typeof said === 'boolean' ? said : matchMedia('(pointer: coarse) and (max-width: 900px)').matches,
  }
}
