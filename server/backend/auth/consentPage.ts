/**
 * Renders a sign-in form as one HTML string, without scripts. The provider's name, the hidden
 * fields and the cancel link all pass through one escape function before they enter the markup. It
 * turns `&`, `<`, `>` and both kinds of quotes into numeric references, so that `<` becomes
 * `&#60;` and a value can't end its attribute.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`)

/** Returns a page that replaces a provider's own sign-in page: the player enters any name and e-mail address. */
export function consentPage(provider: string, hiddenFields: Record<string, string>, cancelLink: string): string {
  // The first letter is capitalised before escaping, because an escaped name could start with `&`
  // instead of its letter. For example, `demo` becomes `Demo`.
  const name = escapeHtml(provider.charAt(0).toUpperCase() + provider.slice(1))
  // Field names are escaped as well as values, since both stand inside quoted attributes. An empty
  // record adds no inputs.
  const fields = Object.entries(hiddenFields).map(
    ([field, value]) => `<input type="hidden" name="${escapeHtml(field)}" value="${escapeHtml(value)}">`,
  )
  // The form has no `action`, so the browser posts it to the address that the page was loaded
  // from. The hidden fields are sent along with `name` and `email`, so a hidden field with either
  // of those names would arrive twice.
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Continue with ${name}</title>
<style>
  body { min-height: 100vh; margin: 0; display: grid; place-items: center; font: 16px/1.5 system-ui, sans-serif;
    color: #f4ead2; background: radial-gradient(circle at 50% 20%, #17402f, #07130e 75%); }
  form { width: min(22rem, 100vw - 3rem); padding: 1.75rem; border: 1px solid #c9a2544d; border-radius: 1rem;
    background: #0b1d15; box-sizing: border-box; margin: 1.5rem 0; }
  h1 { margin: 0 0 .25rem; font-size: 1.35rem; }
  p { margin: 0 0 1.25rem; color: #b9b39f; font-size: .9rem; }
  label { display: block; margin-bottom: 1rem; font-size: .85rem; color: #d9cfb4; }
  input { display: block; width: 100%; box-sizing: border-box; margin-top: .3rem; padding: .7rem .8rem; font: inherit;
    color: inherit; background: #06110c; border: 1px solid #c9a25466; border-radius: .6rem; }
  button { width: 100%; padding: .8rem; font: inherit; font-weight: 600; color: #1a1204; background: #d9b25f;
    border: 0; border-radius: .6rem; cursor: pointer; }
  a { display: block; margin-top: .75rem; padding: .5rem; text-align: center; color: #d9cfb4; }
  @media (max-height: 480px) {
    form { width: min(30rem, 100vw - 3rem); margin: .5rem 0; padding: 1rem 1.5rem; }
    p, label { margin-bottom: .6rem; }
    input, button { padding: .5rem .8rem; }
    a { margin-top: .2rem; padding: .3rem; }
  }
</style>
<form method="post">
  <h1>Continue with ${name}</h1>
  <p>This machine asks no real provider. Choose who you are here.</p>
  <label>Name <input name="name" required maxlength="60" autocomplete="name" autofocus></label>
  <label>E-mail <input name="email" type="email" required maxlength="254" autocomplete="email"></label>
  ${fields.join('\n  ')}
  <button>Continue</button>
  <a href="${escapeHtml(cancelLink)}">Cancel</a>
</form>
</html>`
}
