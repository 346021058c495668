type Typesetter = typeof import('katex').default

let asked: Promise<Typesetter> | undefined
let typesetter: Typesetter | undefined

/** Fetched with the first equation. A failure is asked for again by the next one. */
export function loadTypesetter(): Promise<Typesetter> {
  asked ??= Promise.all([import('katex'), import('katex/dist/katex.min.css')]).then(
    ([file]) => (typesetter = file.default),
    (error) => {
      asked = undefined
      throw error
    },
  )
  return asked
}

const options = (isBlock: boolean) => ({ displayMode: isBlock, throwOnError: false, errorColor: '#ca212c' })

/** Draws an equation into its element: at once if the typesetter is here, else its source stands there until then. */
export function drawEquation(element: HTMLElement, onDrawn?: () => void): void {
  const { latex = '', display } = element.dataset
  if (typesetter) {
    element.innerHTML = typesetter.renderToString(latex, options(display === 'block'))
    return
  }
  element.textContent = latex
  loadTypesetter().then(
    () => {
      drawEquation(element)
      onDrawn?.()
    },
    // The source can be read, too.
    () => undefined,
  )
}

/** What is wrong with an equation, in the words of the typesetter; nothing if it can be drawn. */
export async function equationProblem(latex: string): Promise<string | undefined> {
  const { renderToString } = await loadTypesetter()
  try {
    renderToString(latex, { throwOnError: true })
    return undefined
  } catch (error) {
    return error instanceof Error ? error.message.replace(/^KaTeX parse error: /, '') : String(error)
  }
}

/** The text of a document with its equations drawn in a way that any browser shows by itself. */
export async function withDrawnEquations(html: string): Promise<string> {
  if (!html.includes('data-latex')) return html
  const { renderToString } = await loadTypesetter()
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const element of body.querySelectorAll<HTMLElement>('[data-latex]')) {
    const { latex = '', display } = element.dataset
    element.innerHTML = renderToString(latex, { ...options(display === 'block'), output: 'mathml' })
  }
  return body.innerHTML
}
