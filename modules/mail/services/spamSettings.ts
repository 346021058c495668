import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export const spamPolicies = ['quarantine', 'reject', 'deliver'] as const
export type SpamPolicy = (typeof spamPolicies)[number]

/** What people set. Nothing is deleted by itself with 0 days. */
export type SpamForm = {
  spam_threshold: number
  phishing_threshold: number
  auto_delete_spam_days: number
  block_executable_attachments: boolean
  scan_urls: boolean
  policy: SpamPolicy
}

export type SpamSettingsRequest = {
  spamThreshold: number
  phishingThreshold: number
  autoDeleteSpam: boolean
  quarantineDays: number
  blockAttachmentTypes: string[]
  scanUrls: boolean
  defaultPolicy: SpamPolicy
}

const executables = ['exe', 'bat', 'cmd', 'scr', 'pif']

export const spamRequestOf = (form: SpamForm): SpamSettingsRequest => ({
  spamThreshold: form.spam_threshold,
  phishingThreshold: form.phishing_threshold,
  autoDeleteSpam: form.auto_delete_spam_days > 0,
  quarantineDays: form.auto_delete_spam_days,
  blockAttachmentTypes: form.block_executable_attachments ? executables : [],
  scanUrls: form.scan_urls,
  defaultPolicy: form.policy,
})

/** What counts until somebody sets something else. */
const defaults: SpamForm = {
  spam_threshold: 5,
  phishing_threshold: 5,
  auto_delete_spam_days: 0,
  block_executable_attachments: true,
  scan_urls: true,
  policy: 'quarantine',
}

export function spamSettingsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['mail-spam-settings', workspaceId],
    queryFn: async (): Promise<SpamForm> => {
      const rows = backendClient.from('mail_spam_settings').select().eq('workspace_id', workspaceId)
      const { data } = await rows.maybeSingle().throwOnError()
      if (!data) return defaults
      return {
        spam_threshold: Number(data.spam_threshold),
        phishing_threshold: Number(data.phishing_threshold),
        auto_delete_spam_days: data.auto_delete_spam ? data.quarantine_days : 0,
        block_executable_attachments: data.block_attachment_types.length > 0,
        scan_urls: data.scan_urls,
        policy: spamPolicies.find((policy) => policy === data.default_policy) ?? defaults.policy,
      }
    },
  })
}

/** Stores how the workspace treats mail that nobody wants. */
export async function updateSpamSettings(workspaceId: string, settings: SpamSettingsRequest): Promise<void> {
  const row = {
    workspace_id: workspaceId,
    spam_threshold: settings.spamThreshold,
    phishing_threshold: settings.phishingThreshold,
    auto_delete_spam: settings.autoDeleteSpam,
    quarantine_days: settings.quarantineDays,
    block_attachment_types: settings.blockAttachmentTypes,
    scan_urls: settings.scanUrls,
    default_policy: settings.defaultPolicy,
  }
  await backendClient.from('mail_spam_settings').upsert(row, { onConflict: 'workspace_id' }).throwOnError()
}
