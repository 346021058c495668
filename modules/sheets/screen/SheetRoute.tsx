/*
 * Decides what the address of the sheet editor leads to: a choice from a template, a new empty
 * workbook or a stored one. It waits for the texts first, then looks for a template, then turns
 * away those who have no workspace for something new. What remains goes to the project opener,
 * which reads the workbook and draws it through a wrapper that adds currency and region. An error
 * boundary surrounds this, and progress of a long reading is shown beside it.
 */
import { type ComponentProps, Suspense } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'
import { readingShare } from '~/modules/sheets/book/fetchBook'
import { emptyBook } from '~/modules/sheets/model/storedData'
import { useObservable } from '~/shared/editor/observable'
import { ProgressModal } from '~/shared/ui/ProgressModal'
import { OpenedSheet } from './OpenedSheet'
import { SheetError } from './SheetError'
import { firstSheetName, readBook } from './storedBook'

const BeginFromTemplate = lazyWithRetry(() =>
  import('~/modules/sheets/templates/BeginFromTemplate').then((file) => file.BeginFromTemplate),
)

/** The editor for workbooks: with the one that the address names, or with an empty one. */
export function SheetRoute() {
  const { t } = useTranslation('sheets')
  const { id, isBegun } = useProjectId()
  const workspaceId = useWorkspaceId()
  const hasTexts = useTextsReady('sheets')
  const [search] = useSearchParams()
  // The hooks stand above this return so that they run on every render. Waiting also matters for
  // the content: a new workbook takes its name and the name of its first sheet from these texts.
  if (!hasTexts) return null
  const from = search.get('from')
  // Free text from the address. Only "public" and "workspace" are passed on; with `source=other`
  // the template is asked for without a source.
  const source = search.get('source')
  if (from)
    return (
      <Suspense>
        <BeginFromTemplate
          templateId={from}
          source={source === 'public' || source === 'workspace' ? source : undefined}
        />
      </Suspense>
    )
  // Guests open what was shared with them, and have no place for anything new.
  if (isBegun && !workspaceId) return <Navigate to="/home" replace />
  // Makes a workbook that has no stored row yet. It is handed over only if the id was begun here;
  // for a missing project under any other id no empty workbook takes its place.
  const begin = () => ({
    project: projectWithoutRow('sheet', id, workspaceId, t('untitled', 'Untitled spreadsheet')),
    data: emptyBook(firstSheetName()),
    isNew: true,
  })
  // The id as key gives each workbook a boundary of its own. Without it, an error of one workbook
  // would still be shown after going to another.
  return (
    <ErrorBoundary key={id} tag="ErrorBoundary" fallback={(failure) => <SheetError failure={failure} />}>
      <OpenProject
        id={id}
        kind="sheet"
        read={readBook}
        Opened={OpenedInCurrency}
        begun={isBegun ? begin : undefined}
        unreadable={t(
          'unreadable',
          'This spreadsheet could not be read. It is still stored, and nothing in it was changed.',
        )}
      />
      <ReadingProgress />
    </ErrorBoundary>
  )
}

/**
 * A component of its own, so that each step of the progress redraws only this window. Undefined
 * means that nothing is being read; a share of 0 already opens it.
 */
function ReadingProgress() {
  const { t } = useTranslation('sheets')
  const share = useObservable(readingShare)
  return (
    <ProgressModal open={share !== undefined} label={t('reading', 'Opening a large spreadsheet')} progress={share} />
  )
}

/** Its amounts are in the currency of the workspace, as long as nobody says otherwise. */
function OpenedInCurrency(opened: Omit<ComponentProps<typeof OpenedSheet>, 'currency' | 'companyRegion'>) {
  const currency = useWorkspaceCurrency()
  const { currentWorkspace } = useCurrentWorkspace()
  // With "DE" the tag "und-DE" is filled up to "de-Latn-DE", the likely language and script of the
  // country. Without a country the region stays empty.
  const country = countryOfWorkspace(currentWorkspace)
  // What is spoken there says how days and numbers are written.
  const companyRegion = country && new Intl.Locale(`und-${country}`).maximize().toString()
  // The sheet is mounted only once the currency is known, since the book takes its opening values
  // a single time.
  return currency === undefined ? (
    <OpeningEditor known={opened.stored.project} />
  ) : (
    <OpenedSheet {...opened} currency={currency} companyRegion={companyRegion} />
  )
}
