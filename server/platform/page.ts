/** A page that the game shows in a web view, or the browser beside it. */
export const page = (title: string, content: string) => `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>
  body { margin: 0 auto; max-width: 40em; padding: 1.2em; font: 16px/1.7 sans-serif; color: #2a1d6b; background: #f4f1ff }
  h1 { font-size: 1.3em }
  button { padding: .6em 2em; border: 0; border-radius: 2em; font: inherit; color: #fff; background: #2f9e44 }
</style>
<h1>${title}</h1>
${content}
`;
