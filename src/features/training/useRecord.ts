import { ref, shallowRef } from 'vue'

/** The one record that a page is about. `gone`: the back end has none, or none any more. */
export function useRecord<Row>(ask: () => Promise<Row | undefined>) {
  const found = shallowRef<Row>()
  const state = ref<'loading' | 'ready' | 'gone' | 'failed'>('loading')

  async function load(): Promise<void> {
    if (state.value === 'failed') state.value = 'loading'
    try {
      found.value = await ask()
      state.value = found.value ? 'ready' : 'gone'
    } catch (error) {
      console.error('record', error)
      // what is on the screen still holds
      if (state.value === 'loading') state.value = 'failed'
    }
  }
  return { found, state, load }
}
