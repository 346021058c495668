/** A page around a piece of clean markup, for a frame. */
export const wrapPreviewHtml = (fragment: string): string => `<!DOCTYPE html>
<html>
<head>
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width, initial-scale=1.0">
<style>
* { box-sizing: border-box; }
body { margin: 0; padding: 20px; font-family: -apple-system, BlinkMacSystemFont, 'Segoe UI', Roboto, sans-serif; background: white; color: #333; }
img { max-width: 100%; height: auto; }
table { border-collapse: collapse; }
</style>
</head>
<body>${fragment}</body>
</html>`
