/*
 * Loads one program by the id in the address and decides between its status page and the builder.
 * The program is fetched first, then its platforms and its current spec, and nothing further is
 * drawn until both are there and the spec can be read. A valid `step` in the address opens the
 * builder, but only for an editor, on a larger screen and while no network is publishing.
 * Otherwise the status page appears, or on a phone a hint that leads to it.
 */
import { useQuery } from '@tanstack/react-query'
import { Monitor, Rocket } from 'lucide-react'
import { Suspense, useState } from 'react'
import { Link, useParams, useSearchParams } from 'react-router'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSavedId } from '~/shared/editor/saving/lastSaves'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { AdsPage } from '~/modules/marketing/ads/AdsPage'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { inOrder, programAddress, programsAddress, programSteps } from './programs'
import { programPlatformsQuery, programQuery, useCurrentProgramSpec, type Program } from './programsData'
import { ProgramPage } from './ProgramPage'

/**
 * Loaded on first use, so whoever only looks at the status does not fetch the builder. The module
 * exports it by name, and `lazy` loading wants a default, hence the mapping.
 */
const ProgramBuilder = lazyWithRetry(() => import('./builder/ProgramBuilder').then((file) => file.ProgramBuilder))

/** A program: how it stands, or with `?step=` what it says. */
export function ProgramScreen() {
  const { t } = useTranslation('adPrograms')
  const { id = '' } = useParams()
  const query = useQuery(programQuery(useWorkspaceId(), useSavedId(id)))
  // The key makes another program in the address start with fresh state instead of inheriting that
  // of the last one.
  if (query.data) return <OpenProgram key={id} program={query.data} />
  return (
    <AdsPage
      title={t('program', 'Ad program')}
      back={{ href: programsAddress, label: t('toPrograms', 'Go to the programs') }}
    >
      <QueryView query={query} errorTitle={t('oneFailed', 'This program could not be loaded')}>
        {() => (
          <EmptyState icon={Rocket} title={t('missing', 'This program no longer exists, or you do not have access')} />
        )}
      </QueryView>
    </AdsPage>
  )
}

function OpenProgram({ program }: { program: Program }) {
  const { t } = useTranslation('adPrograms')
  const [params] = useSearchParams()
  const { isAdEditor } = useAdPermissions()
  const isMobile = useIsMobile()
  const platforms = useQuery(programPlatformsQuery(program.id))
  const spec = useCurrentProgramSpec(program.id)
  // Serves as the key of the builder. Raising it from 0 to 1 mounts the builder anew, so that its
  // local state is built again from the filled program.
  const [round, setRound] = useState(0)
  // Looked up among the known steps, so a made-up value in the address counts as no step and leads
  // to the status page.
  const step = programSteps.find((one) => one === params.get('step'))
  const stored = readProgramSpec(spec.data?.spec_json)
  // An empty name falls through as well: first to the product of the brand, then to a general
  // title.
  const name = program.name || stored?.brand.productName || t('unnamed', 'New program')
  const isPublishing = platforms.data?.some(({ status }) => status === 'publishing')
  const back = { href: programsAddress, label: t('toPrograms', 'Go to the programs') }
  if (!platforms.data || !stored) {
    // The queries are nested so that waiting or failing in either one is shown. The empty state is
    // reached when both have answered and the spec still cannot be read.
    return (
      <AdsPage title={name} back={back}>
        <QueryView query={platforms} errorTitle={t('oneFailed', 'This program could not be loaded')}>
          {() => (
            <QueryView query={spec} errorTitle={t('oneFailed', 'This program could not be loaded')}>
              {() => <EmptyState icon={Rocket} title={t('unreadable', 'This program is still empty')} />}
            </QueryView>
          )}
        </QueryView>
      </AdsPage>
    )
  }
  // Both the page and the builder receive the networks in this order.
  const rows = inOrder(platforms.data)
  // What is being built does not change meanwhile.
  if (!step || !isAdEditor || isPublishing) {
    return <ProgramPage {...{ program, name, spec: stored, platforms: rows }} />
  }
  // Checked only after the status page, which therefore works on a phone even with a step in the
  // address.
  if (isMobile) {
    return (
      <AdsPage title={name} back={back}>
        <EmptyState
          icon={Monitor}
          title={t('largerScreen', 'Planning a program needs a larger screen')}
          actions={
            <Link to={programAddress(program.id)} className="font-medium text-primary-text">
              {t('seeState', 'See its status')}
            </Link>
          }
        />
      </AdsPage>
    )
  }
  return (
    <Suspense fallback={<Skeleton />}>
      <ProgramBuilder
        key={round}
        {...{ program, stored, step }}
        platforms={rows}
        onFilled={() => setRound((before) => before + 1)}
      />
    </Suspense>
  )
}
