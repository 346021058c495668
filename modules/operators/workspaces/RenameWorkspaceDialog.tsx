/*
 * Edits the name and the address of a workspace side by side and checks both for availability
 * while they are typed. Each field derives its own problem from the lookups and from the last
 * failed rename, and either problem blocks saving. The address preview is worked out from the same
 * normalized slug that is checked. A free address that fits the new name is offered as a button,
 * never filled in unasked.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTieredHosts } from '~/packages/core/hosts/tieredHosts'
import { buildWorkspaceHost, validateWorkspaceSlug } from '~/packages/core/hosts/workspaceHost'
import { normalizeBackendError } from '~/packages/db/backendError'
import { platformDomain } from '~/packages/db/backendSettings'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { useWorkspaceActions } from './useWorkspaceActions'
import { useWorkspaceNameAvailability } from './useWorkspaceNameAvailability'
import { normalizeSlug } from './workspaces'

type Props = {
  workspace: {
    id: string
    name: string
    slug: string | null
    platform_domain: string | null
    subdomain_suffix: string | null
    is_enterprise: boolean | null
  }
  onClose: () => void
}

/**
 * 23505 is the PostgreSQL code for a unique violation. Here it is read as an address that is
 * already in use.
 */
const isTaken = (error: unknown) => normalizeBackendError(error).code === '23505'

/** Gives a workspace another name and address, and shows the new one before it is stored. */
export function RenameWorkspaceDialog({ workspace, onClose }: Props) {
  const { t } = useTranslation('admin')
  const [name, setName] = useState(workspace.name)
  const [typedSlug, setTypedSlug] = useState(workspace.slug ?? '')
  const { rename } = useWorkspaceActions()
  // The field keeps the raw text while the checks and the preview use this normalized form, so
  // typing is not rewritten under the cursor.
  const slug = normalizeSlug(typedSlug.trim())
  // An unchanged name or slug is replaced by an empty string in these two calls, so the
  // workspace's own current values are not sent to the lookup, where they could be reported as
  // taken by itself.
  const ofName = useWorkspaceNameAvailability(name === workspace.name ? '' : name)
  const ofSlug = useWorkspaceNameAvailability(slug === workspace.slug ? '' : slug)
  // A lookup error comes before the verdict. A taken name is still accepted if its slug is the one
  // this workspace already has: if "Acme" becomes "ACME" and both give acme, the only conflict is
  // with itself.
  const nameProblem =
    ofName.error ??
    (ofName.available === false && ofName.slug !== workspace.slug
      ? t('workspaces.nameTaken', 'This name is taken')
      : undefined)
  // The format is validated first, and only for a slug that is filled in and new. The address then
  // counts as taken if either the lookup says so or the last rename failed on a unique violation,
  // which covers an address that was claimed after the lookup.
  const slugProblem =
    (slug !== '' && slug !== workspace.slug && validateWorkspaceSlug(slug)) ||
    (isTaken(rename.error) || ofSlug.available === false
      ? t('workspaces.addressTaken', 'This address is taken')
      : undefined)
  const { platform_domain, subdomain_suffix, is_enterprise } = workspace
  // With the address field cleared, the preview falls back to the current slug instead of building
  // a host without one.
  const host = buildWorkspaceHost({
    slug: slug || workspace.slug || '',
    platformDomain: platform_domain,
    subdomainSuffix: subdomain_suffix,
    isEnterprise: is_enterprise,
    tieredEnabled: useTieredHosts() ?? false,
  })

  async function save() {
    if (slugProblem || nameProblem) return
    await rename.mutateAsync({ workspace, name, slug: typedSlug }).then(onClose, () => {})
  }
  // Offered only while the slug found for the name is free and differs from the address field. If
  // the name gives blue-fox and the field holds acme, the button appears; once pressed, both are
  // equal and it goes away.
  const proposed = ofName.available && ofName.slug !== slug ? ofName.slug : ''
  // A taken address is already shown at the address field, so only other failures end up here,
  // below the name.
  const failure = rename.error && !isTaken(rename.error) ? reasonOf(rename.error) : undefined
  return (
    <Dialog
      title={t('workspaces.rename', 'Rename workspace')}
      size="sm"
      onClose={onClose}
      action={{
        label: t('common:rename', 'Rename'),
        onClick: () => void save(),
        loading: rename.isPending,
        disabled: Boolean(slugProblem || nameProblem),
      }}
    >
      <div className="grid gap-4">
        <TextField
          label={t('workspaces.name', 'Name')}
          value={name}
          onChange={(value) => {
            // Resetting on each edit forgets the last failure. Otherwise an address conflict would
            // keep slugProblem set and the button disabled even after the text was corrected.
            setName(value)
            rename.reset()
          }}
          problem={nameProblem ?? failure}
        />
        <TextField
          label={t('workspaces.address', 'Address')}
          value={typedSlug}
          onChange={(value) => {
            setTypedSlug(value)
            rename.reset()
          }}
          problem={slugProblem || undefined}
          help={t('workspaces.opensAt', 'Opens at {{host}}', { host: platformDomain ? host : slug })}
        />
        {proposed && (
          <span>
            <Button size="sm" onClick={() => setTypedSlug(proposed)}>
              {t('workspaces.useAddress', 'Change the address to {{slug}}', { slug: proposed })}
            </Button>
          </span>
        )}
      </div>
    </Dialog>
  )
}
