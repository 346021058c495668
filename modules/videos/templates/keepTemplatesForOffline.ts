/** Loads the templates that come with the editor once the page rests: without a connection they open from this browser. */
export function keepTemplatesForOffline(): () => void {
  const timer = setTimeout(() => {
    if (!navigator.onLine) return
    void Promise.all([import('./builtInVideoTemplates'), import('./FilmTemplatesPanel')])
      .then(([{ drawnFilms }]) => Promise.all(drawnFilms.map((address) => fetch(address))))
      .catch(() => undefined)
  }, 8000)
  return () => clearTimeout(timer)
}
