import { text, type Text } from '~/packages/core/text'

/** The ways by which customers ask, as tickets keep them. */
export const ticketChannels: Record<string, Text | undefined> = {
  email: text('support:channel.mail', 'Email'),
  form: text('support:channel.form', 'Form'),
  phone: text('support:channel.phone', 'Phone'),
  whatsapp: text('support:channel.whatsapp', 'WhatsApp'),
  instagram: text('support:channel.instagram', 'Instagram'),
  messenger: text('support:channel.messenger', 'Messenger'),
  internal: text('support:channel.internal', 'From the team'),
  import: text('support:channel.import', 'Import'),
  api: text('support:channel.api', 'Another program'),
  manual: text('support:channel.manual', 'Written by a colleague'),
  widget: text('support:channel.widget', 'Website'),
  chat: text('support:channel.chat', 'Team chat'),
}
