import { expect, it } from 'vitest'
import { registerTranslationBundle } from '~/packages/core/languages/translationBundles'
import { translations } from '~/packages/core/translations'
import { withUsualNames } from './usualNames'

it('says the first statuses in the language of the reader, and leaves what people have named', () => {
  registerTranslationBundle('fr', 'common', { status: { todo: 'À faire' } })
  translations.changeLanguage('fr')
  const status = { id: '1', color: 'grey', sort_order: 0, is_done: false, requires_approval: false, approval_roles: [] }
  const statuses = ['Zu erledigen', 'Im Ofen'].map((name) => ({ ...status, name }))
  const [workflow] = withUsualNames([{ id: '2', name: 'Töpferei', prefix: null, is_default: true, statuses }])
  translations.changeLanguage('en')
  expect([workflow?.name, ...workflow!.statuses.map(({ name }) => name)]).toEqual(['Töpferei', 'À faire', 'Im Ofen'])
})
