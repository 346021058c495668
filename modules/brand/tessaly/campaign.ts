/*
 * Holds the addresses, lists and mail texts that the campaign's pages share. Addresses come in a
 * live and a preview form, and campaignTarget tells from the current path which one to build, so
 * somebody in the preview stays in it. The two draft functions turn form values into plain text
 * with the labels from the lists, and draftLink encodes the result into a mail link. Nothing here
 * keeps state.
 */
import { colon } from '~/packages/core/languages/colon'
import { buildSettings } from '~/packages/core/buildSettings'
import type { Translate } from '~/packages/core/translations'
import { text, type Text } from '~/packages/core/text'

const start = '/brand/studio/tessaly'
/**
 * isPreviewPath compares with this prefix and campaignPath builds on it, so addresses made for the
 * preview are recognised as such again.
 */
const previewStart = `${start}/preview`

/** Shows the campaign for review, without a move. */
export const isPreviewPath = (path: string): boolean => path.startsWith(previewStart)

/**
 * The names are the last part of the address, so each has to match a route in feature.tsx, once
 * plain and once under the preview.
 */
export type CampaignPage = 'workspace' | 'support' | 'early-access'
/**
 * For example, 'support' gives '/brand/studio/tessaly/preview/support' in the preview and
 * '/brand/studio/tessaly/support' outside it.
 */
export const campaignPath = (page: CampaignPage, isPreview: boolean): string =>
  `${isPreview ? previewStart : start}/${page}`

/** The way in, from which people come back to a page of the campaign. */
export const campaignLogin = (target: string): string =>
  `${buildSettings.tessaly.loginPath}?redirect=${encodeURIComponent(target)}`

export type CampaignLink = 'LOGIN_URL' | 'SUPPORT_URL' | 'MIGRATION_URL' | 'TEMPLATES_URL' | 'EARLY_ACCESS_URL'

/** Where each button of the campaign leads from a page. */
export function campaignTarget(link: CampaignLink, path: string): string {
  // Comes from the path of the page that holds the button, not from the link.
  const isPreview = isPreviewPath(path)
  // The record makes a new CampaignLink a type error until it has a target. Login leads back to
  // the workspace page, whichever page it was chosen on. An outside supportUrl is used only beyond
  // the preview; if it is empty, or in the preview, the campaign's own support page serves.
  // Projects and templates have one address for both.
  const targets: Record<CampaignLink, string> = {
    LOGIN_URL: campaignLogin(campaignPath('workspace', isPreview)),
    SUPPORT_URL: (!isPreview && buildSettings.tessaly.supportUrl) || campaignPath('support', isPreview),
    MIGRATION_URL: '/brand/studio/projects',
    TEMPLATES_URL: '/brand/studio/templates',
    EARLY_ACCESS_URL: campaignPath('early-access', isPreview),
  }
  return targets[link]
}

/**
 * MigrationStatusBadge has one look for each of these, so a new value needs an entry there as
 * well.
 */
export type Readiness = 'available' | 'beta' | 'comingSoon'

/** What the people of the partner brand find here, and how far each is. */
export const campaignFeatures: { id: string; status: Readiness; label: Text; note: Text }[] = [
  {
    id: 'projects',
    status: 'available',
    label: text('studio:tessalyMigrationPreview.features.projects', 'Your projects and files'),
    note: text('studio:tessalyMigrationPreview.features.projectsText', 'Everything that came over, in its folders'),
  },
  {
    id: 'templates',
    status: 'available',
    label: text('studio:tessalyMigrationPreview.features.templates', 'Templates'),
    note: text('studio:tessalyMigrationPreview.features.templatesText', 'Flyers, posts and letters in your brand'),
  },
  {
    id: 'customers',
    status: 'beta',
    label: text('studio:tessalyMigrationPreview.features.customers', 'Customers'),
    note: text('studio:tessalyMigrationPreview.features.customersText', 'We help you bring your contacts'),
  },
  {
    id: 'agentApp',
    status: 'comingSoon',
    label: text('studio:tessalyMigrationPreview.features.agentApp', 'The simplified agent app'),
    note: text('studio:tessalyMigrationPreview.features.agentAppText', 'Tell us what it should help you with'),
  },
]

/**
 * helpDraft finds the label by its value, and the label is what goes into the mail. A value that
 * is changed here has to change wherever a form passes it on.
 */
export const issueTypes: { value: string; label: Text }[] = [
  {
    value: 'missing',
    label: text('studio:tessalyMigrationPreview.support.issues.missing', 'Something is missing after the move'),
  },
  { value: 'signIn', label: text('studio:tessalyMigrationPreview.support.issues.signIn', 'I cannot sign in') },
  { value: 'stuck', label: text('studio:tessalyMigrationPreview.support.issues.stuck', 'The move does not continue') },
  { value: 'other', label: text('studio:tessalyMigrationPreview.support.issues.other', 'Something else') },
]

/**
 * Keep the entry 'other': earlyAccessDraft falls back to it when nothing is chosen.
 */
export const focusAreas: { value: string; label: Text }[] = [
  { value: 'listings', label: text('studio:tessalyMigrationPreview.comingSoon.form.options.listings', 'Listings') },
  {
    value: 'openHouses',
    label: text('studio:tessalyMigrationPreview.comingSoon.form.options.openHouses', 'Open houses'),
  },
  {
    value: 'followUp',
    label: text('studio:tessalyMigrationPreview.comingSoon.form.options.followUp', 'Following up with customers'),
  },
  { value: 'marketing', label: text('studio:tessalyMigrationPreview.comingSoon.form.options.marketing', 'Marketing') },
  { value: 'other', label: text('studio:tessalyMigrationPreview.comingSoon.form.options.other', 'Other') },
]

/**
 * Both parts are plain text. draftLink does the encoding, so encoding them earlier would show
 * percent signs in the mail.
 */
export type Draft = { subject: string; body: string }
/**
 * A field that is left out keeps its line in the mail, with nothing after the colon.
 */
export type Writer = { name?: string; email?: string; marketCenter?: string }

/** The mail by which somebody asks for help. */
export function helpDraft(t: Translate, form: Writer & { issueType?: string; message?: string }): Draft {
  const { name = '', email = '', marketCenter = '', issueType, message = '' } = form
  // An issue type that is missing or not in the list gives no label, and its line then ends after
  // the colon.
  const issue = issueTypes.find(({ value }) => value === issueType)?.label
  // Nine entries, with empty strings as blank lines. The message is one entry but may bring line
  // breaks of its own, so the count holds only for a message without them.
  const lines = [
    `${t('studio:tessalyMigrationPreview.support.form.name', 'Name')}${colon()}${name}`,
    `${t('studio:tessalyMigrationPreview.support.form.email', 'Email')}${colon()}${email}`,
    `${t('studio:tessalyMigrationPreview.support.form.marketCenter', 'Market Center')}${colon()}${marketCenter}`,
    `${t('studio:tessalyMigrationPreview.support.form.issueType', 'Issue type')}${colon()}${issue ? t(issue.key, issue.english) : ''}`,
    '',
    `${t('studio:tessalyMigrationPreview.support.form.message', 'Message')}:`,
    message,
    '',
    t(
      'studio:tessalyMigrationPreview.support.form.fileNote',
      'If you want to share a screenshot or file, attach it in your email after the draft opens.',
    ),
  ]
  return {
    subject: t('studio:tessalyMigrationPreview.support.form.subject', 'Tessaly migration help request'),
    body: lines.join('\n'),
  }
}

/** The mail by which somebody asks to be among the first. */
export function earlyAccessDraft(t: Translate, form: Writer & { areas: string[]; comment?: string }): Draft {
  const { name = '', email = '', marketCenter = '', areas, comment = '' } = form
  // With no areas the list becomes ['other'] and yields '- Other'. ['listings', 'marketing']
  // yields '- Listings' and '- Marketing', in the order given.
  const chosen = (areas.length > 0 ? areas : ['other']).map((one) => {
    // A value that isn't among focusAreas still gets a line, with the untranslated word 'Option'.
    const label = focusAreas.find(({ value }) => value === one)?.label
    return `- ${label ? t(label.key, label.english) : 'Option'}`
  })
  // Eight fixed entries and one for each choice, so two areas make ten. What follows the choices
  // moves down with their number.
  const lines = [
    `${t('studio:tessalyMigrationPreview.comingSoon.form.name', 'Name')}${colon()}${name}`,
    `${t('studio:tessalyMigrationPreview.comingSoon.form.email', 'Email')}${colon()}${email}`,
    `${t('studio:tessalyMigrationPreview.comingSoon.form.marketCenter', 'Market Center')}${colon()}${marketCenter}`,
    '',
    t('studio:tessalyMigrationPreview.comingSoon.form.question', 'What should the simplified agent app help you with?'),
    ...chosen,
    '',
    `${t('studio:tessalyMigrationPreview.comingSoon.form.comment', 'Optional comment')}:`,
    comment,
  ]
  return {
    subject: t('studio:tessalyMigrationPreview.comingSoon.form.subject', 'Tessaly agent app early access request'),
    body: lines.join('\n'),
  }
}

/** Opens the draft in the person's own mail program. */
export const draftLink = ({ subject, body }: Draft): string =>
  `mailto:${buildSettings.tessaly.supportEmail}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`
