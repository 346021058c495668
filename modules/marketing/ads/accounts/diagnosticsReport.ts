/*
 * Turns a diagnosis into plain text by building a flat array of lines, joined at the end. Both
 * networks share the frame, and one flag picks the lines that differ between them, in the head as
 * well as in each probe.
 */
import type { AdDiagnostics, AdProbe } from '~/packages/core/marketing/adDiagnostics'

/**
 * The rule is as long as the title unless a length is given: 'Summary' gets seven dashes.
 */
const underlined = (title: string, sign: string, length = title.length) => [title, sign.repeat(length)]

function probeLines(probe: AdProbe, isTikTok: boolean): string[] {
  // A missing error field leaves an empty line instead of none, so a probe adds nine entries for
  // TikTok and eight for LinkedIn. The TikTok code is left out altogether for LinkedIn.
  return [
    '',
    `[${probe.success ? 'OK' : 'FAIL'}] ${probe.probe_name}`,
    `- Description: ${probe.probe_description}`,
    `- ${isTikTok ? 'HTTP Status' : 'Status'}: ${probe.http_status}`,
    ...(isTikTok ? [`- TikTok Code: ${probe.tiktok_code ?? 'N/A'}`] : []),
    `- Endpoint: ${probe.endpoint}`,
    ...(probe.error_code ? [`- Error Code: ${probe.error_code}`] : ['']),
    ...(probe.error_message ? [`- Error: ${probe.error_message}`] : ['']),
    ...(probe.error_details ? [`- Details: ${probe.error_details}`] : ['']),
  ]
}

/** A diagnosis as text, for whoever helps: always in English, as the networks' own support reads it. */
export function diagnosticsReport(network: 'linkedin' | 'tiktok', report: AdDiagnostics): string {
  const isTikTok = network === 'tiktok'
  const { summary } = report
  // The final trim removes the empty lines that a last probe without error fields would leave.
  return [
    ...(isTikTok
      ? underlined('TikTok Ads Diagnostics Report', '=', 30)
      : underlined('LinkedIn Ads Diagnostics Report', '=', 31)),
    `Request ID: ${report.request_id}`,
    `Timestamp: ${report.timestamp}`,
    ...(isTikTok
      ? [`Advertiser ID: ${report.advertiser_id}`]
      : [
          `Account: ${report.account_urn}`,
          `API Version: ${report.linkedin_version_used} (${report.linkedin_version_source})`,
        ]),
    '',
    ...underlined('Summary', '-'),
    `Total Probes: ${summary.total_probes}`,
    `Successful: ${summary.successful_probes}`,
    `Failed: ${summary.failed_probes}`,
    `Primary Error: ${summary.primary_error_pattern || 'None'}`,
    `Recommendation: ${summary.recommendation}`,
    '',
    ...underlined('Probe Details', '-'),
    ...report.probes.flatMap((probe) => probeLines(probe, isTikTok)),
  ]
    .join('\n')
    .trim()
}
