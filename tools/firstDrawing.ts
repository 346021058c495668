import { resolve } from 'node:path'
import type { Plugin, ResolvedConfig, Rolldown } from 'vite'
import type { InputOptions } from 'rolldown'

const plain = resolve('app/opening/plainReact.ts')

/** How `app/opening/drawDesign.tsx` becomes one small file: components are written as markup, and what they would fetch later stays away. */
export const drawingOptions: InputOptions = {
  // Packages say of themselves for whom they are.
  logLevel: 'silent',
  resolve: { alias: { 'react/jsx-runtime': [plain], react: [plain] } },
  plugins: [{ name: 'nothing-later', resolveDynamicImport: () => ({ id: 'later', external: true }) }],
}

/** The script that draws a design before the application is here. The page document names it for `app/boot/drawOpenedDesign.ts`. */
export function firstDrawing(bundle: (config: ResolvedConfig) => Promise<string>): Plugin {
  let config: ResolvedConfig
  let name = ''
  return {
    name: 'first-drawing',
    apply: 'build',
    configResolved(resolved) {
      config = resolved
    },
    async generateBundle(_options: unknown, files: Rolldown.OutputBundle) {
      if (!Object.values(files).some((file) => file.type === 'chunk' && file.name === 'index')) return
      name = this.getFileName(this.emitFile({ type: 'asset', name: 'drawing.js', source: await bundle(config) }))
    },
    transformIndexHtml: {
      order: 'post',
      handler: (html, { path }) =>
        path === '/index.html'
          ? html
              .replace('id="page-files"', `data-drawing="/${name}" $&`)
              // To run all of it takes as long as to draw a design, so that goes first.
              .replace(
                /<script type="module"[^>]* src="(.+?)"><\/script>/,
                '<script type="module">await window.__zorvexFirstDrawing;import("$1")</script>',
              )
          : html,
    },
  }
}
