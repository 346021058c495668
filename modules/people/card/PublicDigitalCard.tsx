import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BusinessCard } from '~/shared/people/BusinessCard'
import { saveContactFile } from '~/shared/people/saveContactFile'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import { LinkDoor, type LinkAccess } from '~/shared/sharing/LinkDoor'
import { QueryView } from '~/shared/ui/QueryView'
import { countKeptCard, isCardIncomplete, openedCardQuery, type OpenedCard } from './publicCard'

/** A colleague's card, for whoever has its address. */
export const PublicDigitalCard = ({ token }: { token: string }) => (
  <LinkDoor kind="card" link={token}>
    {(access) => <Opened access={access} />}
  </LinkDoor>
)

const Opened = ({ access }: { access: LinkAccess }) => (
  <QueryView query={useQuery(openedCardQuery(access))}>{(card) => <CardPage card={card} access={access} />}</QueryView>
)

function CardPage({ card, access }: { card: OpenedCard; access: LinkAccess }) {
  const { t } = useTranslation('common')
  const save = async () => {
    await saveContactFile(card)
    // The visitor has the contact, whether or not it was counted.
    await countKeptCard(access).catch(() => undefined)
  }
  return (
    <CustomerFrame
      title={card.display_name ?? card.workspace.name}
      workspace={card.workspace}
      color={card.primary_color}
    >
      <main className="mx-auto w-full max-w-100 px-4 py-6 sm:py-12">
        {isCardIncomplete(card) ? (
          <p className="py-16 text-center text-muted-foreground">
            {t('card.incomplete', 'This card is not finished yet. Check back later')}
          </p>
        ) : (
          <BusinessCard isPage card={card} onSave={() => void save()} />
        )}
      </main>
    </CustomerFrame>
  )
}
