import { useQuery } from '@tanstack/react-query'
import { ExternalLink, IdCard, Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { AdminPage } from './AdminPage'
import type { StoredCard } from './cards'
import { cardsQuery } from './cardsData'

const CardDialog = nextPart(() => import('./CardDialog').then((file) => file.CardDialog))

/** The business cards of colleagues, which open by an address for everybody. */
export function CardsPage() {
  const { t } = useTranslation('mailAdmin')
  const cards = useQuery(cardsQuery(useWorkspaceId()))
  const [openId, open] = useState<string>()
  const opened = cards.data?.find(({ id }) => id === openId)
  const nameOf = ({ display_name, slug }: StoredCard) => display_name ?? slug
  const badge = ({ is_active }: StoredCard) => (
    <StatusBadge
      status={is_active ? 'active' : 'inactive'}
      label={is_active ? t('cards.published', 'Published') : t('cards.hidden', 'Not published')}
    />
  )
  const menuOf = (card: StoredCard): MenuEntry[] => [
    { label: t('accounts.change', 'Change'), icon: Pencil, onSelect: () => open(card.id) },
    ...(card.is_active
      ? [{ label: t('cards.open', 'Open card'), icon: ExternalLink, href: `/p/card/${card.slug}` }]
      : []),
  ]
  const make = (
    <Button variant="primary" icon={Plus} onClick={() => open('new')}>
      {t('cards.new', 'New Card')}
    </Button>
  )
  return (
    <AdminPage id="cards" ground="sheet" scrolls={false} actions={make}>
      <QueryView
        query={cards}
        errorTitle={t('cards.failed', 'The cards could not be loaded')}
        empty={
          <EmptyState
            icon={IdCard}
            title={t('cards.none', 'No cards yet')}
            text={t('cards.noneText', 'A page for each colleague, to hand out at fairs and below email')}
            actions={make}
          />
        }
      >
        {(rows) => (
          <DataTable
            label={t('cards.title', 'Digital cards')}
            rows={rows}
            nameOf={nameOf}
            openId={openId}
            columns={[
              {
                id: 'name',
                label: t('members.name', 'Name'),
                width: 180,
                sortBy: nameOf,
                cell: (card) => <RowButton onClick={() => open(card.id)}>{nameOf(card)}</RowButton>,
              },
              { id: 'job', label: t('cards.job', 'Job title'), width: 160, cell: ({ job_title }) => job_title },
              {
                id: 'address',
                label: t('cards.address', 'Address'),
                width: 200,
                cell: ({ slug }) => `/p/card/${slug}`,
              },
              { id: 'state', label: t('accounts.state', 'Status'), width: 130, stays: true, cell: badge },
            ]}
            menuOf={menuOf}
            listRow={(card) => ({
              onOpen: () => open(card.id),
              title: nameOf(card),
              detail: card.job_title,
              badge: badge(card),
            })}
          />
        )}
      </QueryView>
      {(opened || openId === 'new') && (
        <CardDialog key={openId} card={opened} cards={cards.data ?? []} onOpen={open} onClose={() => open(undefined)} />
      )}
    </AdminPage>
  )
}
