import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { settings, subjects } from '~/packages/core/settings/settings'
import { text, type Text } from '~/packages/core/text'
import { credentialStatusOf, isUnusedKey, type CredentialStatus } from '~/packages/core/platformKeys'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { plain } from '~/shared/ui/optionSearch'
import { SearchField } from '~/shared/ui/SearchField'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import type { Tone } from '~/shared/ui/tones'
import { keyLogQuery, registryQuery, type CredentialRow } from './credentialsData'
import { KeyDialog } from './KeyDialog'
import { useCredentialActions } from './useCredentialActions'
import { MarkedText } from '~/shared/ui/MarkedText'

/** The subjects of the settings, and last the keys that somebody added in the console. */
const groups: Record<string, Text | string> = {
  ...subjects,
  own: text('admin:credentials.own', 'Added here'),
}

const statuses: Record<CredentialStatus, [Text, Tone]> = {
  valid: [text('admin:credentials.valid', 'Valid'), 'green'],
  invalid: [text('admin:credentials.invalid', 'Invalid'), 'red'],
  unreached: [text('admin:credentials.unreached', 'Not reached'), 'amber'],
  missing: [text('admin:credentials.missing', 'Missing'), 'neutral'],
  no_healthcheck: [text('admin:credentials.noCheck', 'No health check'), 'blue'],
}

export function KeysTab() {
  const { t, i18n } = useTranslation('admin')
  const [replaced, setReplaced] = useState<CredentialRow>()
  const [search, setSearch] = useState('')
  const write = (number: number) => number.toLocaleString(i18n.language)
  const sayWhatFor = useKeyWords()
  const sections = (rows: CredentialRow[]) =>
    Object.entries(groups).flatMap(([category, name]) => {
      const label = typeof name === 'string' ? name : t(name.key, name.english)
      const own = rows.filter((row) => row.category === category)
      const words = (row: CredentialRow) => plain([row.key, sayWhatFor(row), label].join(' '))
      const found = own.filter((row) => words(row).includes(plain(search.trim())))
      return found.length > 0 ? [{ category, label, found }] : []
    })
  return (
    <QueryView query={useQuery(registryQuery)} errorTitle={t('credentials.failed', 'The keys could not be loaded')}>
      {({ rows, summary }) => (
        <>
          <FigureStrip
            figures={[
              { label: t('credentials.valid', 'Valid'), value: write(summary.valid) },
              { label: t('credentials.invalid', 'Invalid'), value: write(summary.invalid) },
              { label: t('credentials.unreached', 'Not reached'), value: write(summary.unreached) },
              { label: t('credentials.missing', 'Missing'), value: write(summary.missing) },
              { label: t('credentials.unused', 'Unused for 30 days'), value: write(summary.unused_30d) },
              { label: t('credentials.twice', 'Duplicates'), value: write(summary.duplicated) },
            ]}
          />
          <div className="pt-5">
            <SearchField value={search} onChange={setSearch} label={t('credentials.search', 'Search keys')} />
          </div>
          {sections(rows).map(({ category, label, found }) => (
            <section key={category} aria-label={label} className="pt-6">
              <h2 className="mb-2 text-sm font-semibold">{label}</h2>
              <ul className="divide-y border-y text-sm">
                {found.map((row) => (
                  <KeyRow key={row.key} row={row} words={sayWhatFor(row)} onReplace={() => setReplaced(row)} />
                ))}
              </ul>
            </section>
          ))}
          {sections(rows).length === 0 && (
            <p className="pt-6 text-sm text-muted-foreground">{t('credentials.noMatch', 'No keys match')}</p>
          )}
          <Changes />
          {replaced && (
            <KeyDialog
              name={replaced.key}
              isSet={credentialStatusOf(replaced) !== 'missing'}
              isPlain={replaced.is_plain}
              onClose={() => setReplaced(undefined)}
            />
          )}
        </>
      )}
    </QueryView>
  )
}

/** In one line, what a key is for. */
function useKeyWords() {
  const { t } = useTranslation('admin')
  return ({ key, description }: CredentialRow) => {
    const { about, service } = settings.find(({ name }) => name === key) ?? {}
    return typeof about === 'object' ? t(about.key, about.english, { service }) : description
  }
}

type KeyRowProps = { row: CredentialRow; words: string | null; onReplace: () => void }

function KeyRow({ row, words, onReplace }: KeyRowProps) {
  const { t } = useTranslation('admin')
  const { save } = useCredentialActions()
  const { key, has_value, has_env, changed_at, duplication_severity, check_note } = row
  const status = credentialStatusOf(row)
  const [label, tone] = statuses[status]
  const askToRemove = async () => {
    const isMeant = await askToConfirm({
      title: t('credentials.removeAsk', 'Remove {{name}}?', { name: key }),
      text: has_env
        ? t('credentials.removeToEnv', 'The value in the server’s configuration is used again.')
        : t('credentials.removeText', 'Whatever needs it then says that it is not connected.'),
      action: t('credentials.remove', 'Remove'),
      danger: true,
    })
    if (isMeant) save.mutate({ key, value: null })
  }
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-1 py-2">
      <span className="min-w-0 flex-1 basis-44">
        <span className="block">{words}</span>
        <bdi className="block truncate font-mono text-xs">{key}</bdi>
        <span className="block truncate text-xs text-muted-foreground">
          {has_value && changed_at ? (
            <>
              <MarkedText
                text={t('credentials.setChanged', 'Set, changed {{when}}')}
                values={{ when: <Moment value={changed_at} /> }}
              />
            </>
          ) : has_env ? (
            t('credentials.fromStart', 'Set in the server’s configuration')
          ) : row.is_fixed ? (
            t('credentials.onlyFromStart', 'Can only be set in the server’s configuration')
          ) : (
            t('credentials.notSet', 'Not set')
          )}
          {check_note && ` · ${check_note}`}
        </span>
      </span>
      {isUnusedKey(row) && <Tag color="amber">{t('credentials.unusedTag', 'Unused')}</Tag>}
      {duplication_severity === 'copy' && <Tag color="red">{t('credentials.copy', 'Same as another')}</Tag>}
      {duplication_severity === 'both' && (
        <Tag color="amber">{t('credentials.both', 'Also in the server’s configuration')}</Tag>
      )}
      <StatusBadge status={status} variant={tone} label={t(label.key, label.english)} />
      {!row.is_fixed && (
        <Button
          size="sm"
          aria-label={
            status === 'missing'
              ? t('credentials.setIt', 'Set {{name}}', { name: key })
              : t('credentials.replaceIt', 'Replace {{name}}', { name: key })
          }
          onClick={onReplace}
        >
          {status === 'missing' ? t('credentials.set', 'Set') : t('credentials.replace', 'Replace')}
        </Button>
      )}
      {has_value && (
        <Button
          size="sm"
          variant="ghost"
          loading={save.isPending}
          aria-label={t('credentials.removeAsk', 'Remove {{name}}?', { name: key })}
          onClick={askToRemove}
        >
          {t('credentials.remove', 'Remove')}
        </Button>
      )}
    </li>
  )
}

/** Who changed which key, and when. */
function Changes() {
  const { t } = useTranslation('admin')
  return (
    <section aria-labelledby="key-changes" className="pt-8">
      <h2 id="key-changes" className="mb-2 text-sm font-semibold">
        {t('credentials.changes', 'Changes')}
      </h2>
      <QueryView
        query={useQuery(keyLogQuery)}
        size="panel"
        empty={<p className="text-sm text-muted-foreground">{t('activity.empty', 'Nothing yet')}</p>}
      >
        {(changes) => (
          <ul className="grid gap-2 text-sm">
            {changes.map(({ id, action, target_name, super_admin_id, created_at }) => (
              <li key={id} className="flex flex-wrap items-center gap-x-3">
                <bdi className="min-w-0 flex-1 basis-44 truncate font-mono text-xs">{target_name}</bdi>
                <span className="text-muted-foreground">
                  {action === 'remove_key' ? t('credentials.removed', 'Removed') : t('credentials.changed', 'Changed')}
                </span>
                <ActorEmail id={super_admin_id} />
                <Moment value={created_at} />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </section>
  )
}
