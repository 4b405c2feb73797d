export function AppRouter() {
  return <main data-testid="app">Velmora 304</main>
}
