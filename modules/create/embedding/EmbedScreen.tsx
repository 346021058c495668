import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import type { Option } from '~/shared/ui/options'
import { Page } from '~/shared/ui/Page'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { useForm } from '~/shared/records/useForm'
import { EmbedCodes } from './EmbedCodes'
import { hasWrongSite } from './embedCodes'
import { findProjects, isOnlyReadQuery, namedProjectQuery, useEmbedCodes } from './embedCodesData'
import { EmbedPreview } from './EmbedPreview'
import { NewEmbedCode } from './NewEmbedCode'

const hoursOf = { oneHour: 1, sixHours: 6, twentyFourHours: 24, sevenDays: 168, thirtyDays: 720, noExpiration: null }
type Expiry = keyof typeof hoursOf

/** Makes the code with which a project stands on another website, and ends it again. */
export function EmbedScreen() {
  const { t } = useTranslation('embedding')
  const workspaceId = useWorkspaceId()
  const [search] = useSearchParams()
  const named = useQuery(namedProjectQuery(search.get('project') ?? ''))
  const { create } = useEmbedCodes()
  const { values, field, check } = useForm(
    {
      project: undefined as Option | null | undefined,
      role: 'viewer' as 'viewer' | 'editor',
      expiry: 'sevenDays' as Expiry,
      sites: '',
    },
    ({ project, sites }) => ({
      project: !(project === undefined ? named.data : project) && t('selectProjectFirst', 'Select a project first'),
      sites: hasWrongSite(sites) && t('invalidUrl', 'Invalid URL'),
    }),
  )
  const project = values.project === undefined ? named.data : values.project
  const { data: isOnlyRead = false } = useQuery(isOnlyReadQuery(project?.value ?? ''))
  const role = isOnlyRead ? 'viewer' : values.role
  const generate = () => {
    if (!check() || !project) return
    const { expiry, sites } = values
    const onSuccess = () => showToast({ title: t('accessTokenGenerated', 'Access token generated') })
    create.mutate({ project, role, hours: hoursOf[expiry], sites }, { onSuccess })
  }
  const expiries: Option<Expiry>[] = [
    { value: 'oneHour', label: t('oneHour', '1 hour') },
    { value: 'sixHours', label: t('sixHours', '6 hours') },
    { value: 'twentyFourHours', label: t('twentyFourHours', '24 hours') },
    { value: 'sevenDays', label: t('sevenDays', '7 days') },
    { value: 'thirtyDays', label: t('thirtyDays', '30 days') },
    { value: 'noExpiration', label: t('noExpiration', 'No expiration') },
  ]
  return (
    <Page title={t('title', 'Editor Embed Settings')} width="page">
      <p className="pb-6 text-sm text-muted-foreground">
        {t('subtitle', 'Configure and test embedding the full design editor on external domains')}
      </p>
      <div className="grid grid-cols-1 gap-x-10 lg:grid-cols-[22rem_minmax(0,1fr)]">
        <div className="min-w-0">
          <FormSection
            columns={1}
            title={t('configuration', 'Configuration')}
            text={t('configurationDescription', 'Select a project and configure access')}
          >
            <RecordPicker
              label={t('project', 'Project')}
              placeholder={named.isFetching ? t('loadingProjects', 'Loading…') : t('selectProject', 'Select a project')}
              find={(words, signal) => findProjects(workspaceId, words, signal)}
              {...field('project')}
              value={project}
            />
            <RadioGroup
              label={t('permissions', 'Permissions')}
              options={[
                { value: 'viewer', label: t('readOnly', 'Read only (view)') },
                { value: 'editor', label: t('readWrite', 'Read & Write (edit)'), disabled: isOnlyRead },
              ]}
              {...field('role')}
              value={role}
            />
            <Select label={t('tokenExpiry', 'Token Expiry')} options={expiries} {...field('expiry')} />
            <TextField
              label={t('allowedOrigins', 'Allowed Origins')}
              placeholder="https://shop.example"
              help={
                values.sites.trim()
                  ? t('severalOrigins', 'Separate several with commas')
                  : t('noRestrictions', 'No restrictions — all domains allowed')
              }
              {...field('sites')}
            />
            <div>
              <Button variant="primary" loading={create.isPending} onClick={generate}>
                {t('generateAccessToken', 'Generate access token')}
              </Button>
            </div>
          </FormSection>
          {create.data && <NewEmbedCode made={create.data} name={create.variables.project.label} />}
        </div>
        <EmbedPreview key={create.data?.id} token={create.data?.token} />
      </div>
      <EmbedCodes />
    </Page>
  )
}
