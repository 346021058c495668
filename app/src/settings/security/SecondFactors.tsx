/*
 * Lists the authenticator apps and security keys of a person and lets them add or remove one. The
 * list comes from a single query, and both the add dialogs and the removal refresh it through the
 * same function. Two pieces of state decide which dialog is open: the kind being added, and the
 * factor whose removal awaits proof. A verified factor goes only after the person has passed
 * SecondFactorDialog, while an unfinished one is removed at once.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { KeyRound, Smartphone } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SecondFactorDialog } from '~/modules/auth/services/secondFactor/SecondFactorDialog'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { AddAuthenticator } from './AddAuthenticator'
import { AddSecurityKey } from './AddSecurityKey'
import { removeFactor, securityFactorsQuery, type SecurityFactor } from './securityFactors'

/** What signing in asks for after the password. */
export function SecondFactors() {
  const { t, i18n } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const factors = useQuery(securityFactorsQuery(useUserId()))
  // True until the server says otherwise, so the warning about having no helper doesn't flash up
  // while loading, nor appear when the call fails.
  const { data: hasHelper = true } = useQuery(
    backendQuery(['can-be-let-in-again'], () => backendClient.rpc('can_be_let_in_again')),
  )
  // Unfinished enrolments don't help anybody who loses a phone. With one verified app and one
  // unfinished app this holds one entry, which is fewer than two, so the warning stays for a
  // person without a helper.
  const verified = (factors.data ?? []).filter(({ status }) => status === 'verified')
  // The kind doubles as the switch for the dialog: undefined means that none is open.
  const [adding, setAdding] = useState<SecurityFactor['type']>()
  // Set only for a verified factor, and kept as the whole object because the dialog needs its name
  // and the mutation its id.
  const [removing, setRemoving] = useState<SecurityFactor>()
  // The key leaves out the user id on purpose of matching by prefix: it reaches
  // ['security-factors', userId] as securityFactorsQuery builds it.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['security-factors'] })
  // Serves all rows, so each button compares the id in the variables with its own before it shows
  // the spinner.
  const remove = useMutation({
    mutationFn: ({ id }: SecurityFactor) => removeFactor(id),
    meta: { failureTitle: t('security.factorNotRemoved', 'It could not be removed') },
    onSuccess: () => showToast({ title: t('security.factorRemoved', 'Removed') }),
    // Runs after a failure as well, so the dialog closes and the list shows what the server really
    // holds. The refresh isn't awaited, so the spinner doesn't wait for the new list.
    onSettled: () => {
      setRemoving(undefined)
      void refresh()
    },
  })
  // An empty name counts as none, hence || and not ??. The result also goes to AddAuthenticator as
  // the names already taken, so there an unnamed app is known by the name of its kind.
  const nameOf = ({ friendlyName, type }: SecurityFactor) =>
    friendlyName ||
    (type === 'totp' ? t('security.authenticatorApp', 'Authenticator app') : t('security.securityKey', 'Security key'))
  const day = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'medium' })

  return (
    <FormSection
      columns={1}
      title={t('security.factors', 'Second step when signing in')}
      text={t('security.factorsText', 'A stolen password alone then opens nothing')}
    >
      <QueryView query={factors} size="inline">
        {(all) =>
          all.length > 0 && (
            <ul className="divide-y">
              {all.map((factor) => {
                const Icon = factor.type === 'totp' ? Smartphone : KeyRound
                const name = nameOf(factor)
                return (
                  <li key={factor.id} className="flex min-h-12 items-center gap-3 py-2 text-sm">
                    <Icon size={18} className="shrink-0 text-subtle-foreground" aria-hidden />
                    <span className="min-w-0 flex-1">
                      <span className="flex items-center gap-2 font-medium">
                        <span className="truncate">{name}</span>
                        {factor.status === 'unverified' && (
                          <Tag color="amber">{t('security.unfinished', 'Not finished')}</Tag>
                        )}
                      </span>
                      <span className="block text-xs text-muted-foreground">
                        {t('security.addedOn', 'Added {{day}}', { day: day.format(new Date(factor.createdAt)) })}
                      </span>
                    </span>
                    <Button
                      size="sm"
                      aria-label={t('security.removeNamed', 'Remove {{name}}', { name })}
                      loading={remove.isPending && remove.variables.id === factor.id}
                      onClick={() => (factor.status === 'verified' ? setRemoving(factor) : remove.mutate(factor))}
                    >
                      {t('security.remove', 'Remove')}
                    </Button>
                  </li>
                )
              })}
            </ul>
          )
        }
      </QueryView>
      {!hasHelper && verified.length < 2 && (
        <p className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          {t(
            'security.nobodyHelps',
            'Nobody in your team could remove this step if you lose your phone or key. Add two of them, and keep one in a safe place.',
          )}
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        <Button icon={Smartphone} onClick={() => setAdding('totp')}>
          {t('security.addAuthenticator', 'Add authenticator app')}
        </Button>
        <Button icon={KeyRound} onClick={() => setAdding('webauthn')}>
          {t('security.addKey', 'Add security key')}
        </Button>
      </div>
      {adding === 'totp' && (
        <AddAuthenticator
          taken={(factors.data ?? []).map(nameOf)}
          onClose={() => setAdding(undefined)}
          onChange={refresh}
        />
      )}
      {adding === 'webauthn' && <AddSecurityKey onClose={() => setAdding(undefined)} onChange={refresh} />}
      {removing && (
        <SecondFactorDialog
          text={t('security.proveRemoval', 'Then {{name}} is removed. If you have lost it, confirm with another one.', {
            name: nameOf(removing),
          })}
          onVerified={() => remove.mutate(removing)}
          onClose={() => setRemoving(undefined)}
        />
      )}
    </FormSection>
  )
}
