/*
 * Shows the negative keywords of one place at a time, either the whole campaign or one of its ad
 * groups, and lets editors add and remove them. The chosen place decides which query runs and is
 * also handed to the dialog for new words. A removal goes through one shared mutation, after which
 * the lists of negative keywords are read anew.
 */
import { useQuery } from '@tanstack/react-query'
import { Ban, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { AddWordsDialog } from './AddWordsDialog'
import { adGroupsQuery, negativeKeywordsQuery, type NegativeKeyword } from './keywordsData'
import { TableRoom } from './TableRoom'
import { useRemoveNegativeKeyword } from './useKeywordChanges'
import { useMatchTypes } from './useMatchTypes'

/** For which searches the ads are not shown: those of the whole campaign, or of one of its groups. */
export function NegativeKeywords({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const { isAdEditor } = useAdPermissions()
  // The same rule as in KeywordTable: a removed campaign is read-only, for editors too.
  const canChange = isAdEditor && campaign.status !== 'removed'
  const [place, setPlace] = useState('')
  // The dialog is mounted only while this is true, so each opening starts it afresh with the place
  // chosen at that moment.
  const [isAdding, setAdding] = useState(false)
  const { data: groups = [] } = useQuery(adGroupsQuery(campaign))
  // Without a group the query gets null and filters on the level 'campaign' and the campaign's id.
  // With a group it filters on the level 'ad_group' and that group's id. The two never mix, so
  // words of the whole campaign are not repeated under a group.
  const query = useQuery(negativeKeywordsQuery(campaign, place || null))
  const types = useMatchTypes()
  const matchOf = (row: NegativeKeyword) => types.find(({ value }) => value === row.match_type)?.label
  const remove = useRemoveNegativeKeyword(campaign)
  // Used both as a table cell and in the list form. All rows share one mutation, so its variables
  // are compared with the row's id; otherwise every button would show as loading at once. A click
  // removes the word without asking first.
  const removeButton = ({ id, keyword_text: word }: NegativeKeyword) => (
    <IconButton
      icon={Trash2}
      size="sm"
      label={t('negatives.remove', 'Remove {{word}}', { word })}
      loading={remove.isPending && remove.variables === id}
      onClick={() => remove.mutate(id)}
    />
  )
  // The column with the remove button is added only for those who may change something, so others
  // do not see an empty column.
  const columns: TableColumn<NegativeKeyword>[] = [
    {
      id: 'text',
      label: t('negatives.one', 'Negative keyword'),
      width: 180,
      grow: 2,
      cell: (row) => row.keyword_text,
      sortBy: (row) => row.keyword_text,
    },
    { id: 'match', label: t('match.label', 'Match'), width: 110, cell: matchOf, sortBy: matchOf },
    ...(canChange
      ? [{ id: 'remove', label: '', width: 72, grow: 0, stays: true, isEnd: true, cell: removeButton }]
      : []),
  ]
  return (
    <>
      <div className="mb-3 flex flex-wrap items-end justify-between gap-2">
        <div className="w-60 max-w-full">
          <Select
            hideLabel
            label={t('negatives.for', 'For')}
            value={place}
            onChange={setPlace}
            options={[
              { value: '', label: t('negatives.whole', 'The whole campaign') },
              ...groups.map(({ id, name }) => ({ value: id, label: name })),
            ]}
          />
        </div>
        {canChange && (
          <Button icon={Plus} onClick={() => setAdding(true)}>
            {t('negatives.add', 'Add negative keywords')}
          </Button>
        )}
      </div>
      <QueryView
        query={query}
        errorTitle={t('negatives.failed', 'The negative keywords could not be loaded')}
        empty={
          <EmptyState
            icon={Ban}
            title={t('negatives.none', 'No negative keywords')}
            text={t('negatives.use', 'They keep the ads away from searches that bring nothing')}
          />
        }
      >
        {(rows) => (
          <TableRoom>
            <DataTable
              label={t('negatives.title', 'Negative keywords')}
              rows={rows}
              columns={columns}
              nameOf={(row) => row.keyword_text}
              listRow={(row) => ({
                title: row.keyword_text,
                detail: matchOf(row),
                menu: canChange && removeButton(row),
              })}
            />
          </TableRoom>
        )}
      </QueryView>
      {isAdding && (
        <AddWordsDialog isNegative campaign={campaign} groups={groups} place={place} onClose={() => setAdding(false)} />
      )}
    </>
  )
}
