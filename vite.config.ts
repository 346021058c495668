import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

/** What the backend answers; everything else belongs to the page. */
const backendPaths = ['/rest/v1', '/auth/v1', '/storage/v1', '/functions/v1', '/realtime/v1', '/outbox']
const backendAddress = process.env.BACKEND_ADDRESS ?? 'http://127.0.0.1:4401'

export default defineConfig({
  root: 'app',
  envDir: '..',
  cacheDir: '../.build/vite',
  resolve: { tsconfigPaths: true },
  plugins: [react(), tailwindcss()],
  build: { outDir: '../.build/app', emptyOutDir: true, target: 'es2023', chunkSizeWarningLimit: 1000 },
  server: {
    host: '127.0.0.1',
    port: Number(process.env.PORT ?? 4400),
    strictPort: true,
    proxy: Object.fromEntries(
      backendPaths.map((path) => [path, { target: backendAddress, ws: path === '/realtime/v1' }]),
    ),
  },
})
