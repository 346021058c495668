import type { useTranslation } from '~/packages/core/languages/useTranslation'

type Translate = ReturnType<typeof useTranslation>['t']
export type TextAction = { name: string; icon: string; attributes: { title: string; style?: string } }

const link =
  '<svg viewBox="0 0 24 24" width="16" height="16" fill="none" stroke="currentColor" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round"><path d="M10 13a5 5 0 0 0 7.5.5l3-3a5 5 0 0 0-7-7l-1.700 1.700"/><path d="M14 11a5 5 0 0 0-7.500-.5l-3 3a5 5 0 0 0 7 7l1.700-1.700"/></svg>'

/** What can be done with letters while a text is being written. */
export const textActions = (t: Translate): TextAction[] => [
  { name: 'bold', icon: '<b>B</b>', attributes: { title: t('builder:letters.bold', 'Bold') } },
  { name: 'italic', icon: '<i>I</i>', attributes: { title: t('builder:letters.italic', 'Italic') } },
  { name: 'underline', icon: '<u>U</u>', attributes: { title: t('builder:letters.underline', 'Underline') } },
  { name: 'strikethrough', icon: '<s>S</s>', attributes: { title: t('builder:letters.strike', 'Strikethrough') } },
  { name: 'link', icon: link, attributes: { title: t('builder:parts.link', 'Link') } },
]
