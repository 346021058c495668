import { FilmCard } from '~/modules/recordings/services/FilmCard'
import { filmLinkIn } from '~/modules/recordings/services/filmLink'
import { pagesIn } from '~/modules/chat/services/messageBlocks'

const most = 2

/** The recordings to which a message leads, wherever in it. */
export function FilmPreviews({ content }: { content: string }) {
  if (!content.includes('/r/')) return null
  const films = pagesIn(content, location.origin).flatMap((path) => filmLinkIn(path) ?? [])
  return films.slice(0, most).map((film) => <FilmCard key={film.path} film={film} />)
}
