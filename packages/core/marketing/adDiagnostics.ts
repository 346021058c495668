/** One question to a network, and what it answered. */
export type AdProbe = {
  success: boolean
  probe_name: string
  probe_description: string
  http_status: number
  endpoint: string
  error_code?: string
  error_message?: string
  error_details?: string
  tiktok_code?: number
}

export type AdDiagnostics = {
  request_id: string
  timestamp: string
  account_urn?: string
  linkedin_version_used?: string
  linkedin_version_source?: string
  advertiser_id?: string
  summary: {
    total_probes: number
    successful_probes: number
    failed_probes: number
    primary_error_pattern: string | null
    recommendation: string
  }
  probes: AdProbe[]
}
