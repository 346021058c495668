import type { Translate } from '~/packages/core/translations'

/** What a new form begins with: who writes, how to answer them, and what they want. */
export const firstForm = (t: Translate) => ({
  name: t('forms:first.name', 'Contact us'),
  fields: [
    { id: 'field_1', key: 'name', type: 'text', label: t('forms:first.person', 'Your name'), required: true },
    { id: 'field_2', key: 'email', type: 'email', label: t('forms:types.email', 'Email'), required: true },
    {
      id: 'field_3',
      key: 'message',
      type: 'textarea',
      label: t('forms:first.message', 'How can we help?'),
      required: true,
    },
  ],
})
