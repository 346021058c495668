import { Suspense, useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'
import { emptyBook } from '~/modules/sheets/model/storedData'
import { OpenedSheet } from './OpenedSheet'
import { SheetError } from './SheetError'
import { bookWithoutRow, type StoredBook, useStoredBook } from './storedBook'

const BeginFromTemplate = lazyWithRetry(() =>
  import('~/modules/sheets/templates/BeginFromTemplate').then((file) => file.BeginFromTemplate),
)

/** The editor for workbooks: with the one that the address names, or with an empty one. */
export function SheetRoute() {
  const { id, isBegun } = useProjectId()
  const workspaceId = useWorkspaceId()
  const hasTexts = useTextsReady('sheets')
  const [search] = useSearchParams()
  if (!hasTexts) return null
  const from = search.get('from')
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
  return (
    <ErrorBoundary key={id} tag="ErrorBoundary" fallback={(failure) => <SheetError failure={failure} />}>
      <SheetScreen id={id} isBegun={isBegun} />
    </ErrorBoundary>
  )
}

function SheetScreen({ id, isBegun }: { id: string; isBegun: boolean }) {
  const { t } = useTranslation('sheets')
  const workspaceId = useWorkspaceId()
  const currency = useWorkspaceCurrency()
  const sheetName = t('newSheet', 'Sheet {{number}}', { number: 1 })
  const opened = useStoredBook(id, isBegun, sheetName)
  const [begun] = useState<StoredBook>(() => ({
    project: bookWithoutRow(id, workspaceId, t('untitled', 'Untitled workbook')),
    data: emptyBook(sheetName),
    isNew: true,
  }))
  // Once it was saved elsewhere, what began here is read anew like any other.
  const stored = opened.data === undefined && isBegun ? begun : opened.data
  return (
    <OpenProject
      id={id}
      opened={opened}
      project={stored && stored.project}
      isReady={currency !== undefined}
      problem={
        opened.isError && !(opened.error instanceof TypeError)
          ? t('unreadable', 'This workbook could not be read. It is still stored, and nothing in it was changed.')
          : undefined
      }
      shows={(kind) => kind === 'sheet'}
    >
      {(place) =>
        stored && (
          <OpenedSheet key={`${id} ${opened.dataUpdatedAt}`} stored={stored} currency={currency ?? 'EUR'} {...place} />
        )
      }
    </OpenProject>
  )
}
