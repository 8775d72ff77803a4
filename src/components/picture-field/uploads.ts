import { type InjectionKey, inject, provide, shallowReactive } from 'vue'

/** A field whose pictures may still be on their way. */
interface PictureField {
  readonly unsent: { value: boolean }
  settled(): Promise<string[] | undefined>
}

const key: InjectionKey<Set<PictureField>> = Symbol('picture fields')

/** Every picture field below this component, to be waited for before their form is sent. */
export function gatherUploads() {
  const fields = shallowReactive(new Set<PictureField>())
  provide(key, fields)
  return {
    unsent: () => [...fields].some(({ unsent }) => unsent.value),
    /** False when a picture could not be sent, of which the user has been told */
    settled: async () => (await Promise.all([...fields].map((field) => field.settled()))).every(Boolean),
  }
}

/** Tells the form around a picture field of it. Gives the way to leave. */
export function joinUploads(field: PictureField): () => void {
  const fields = inject(key, undefined)
  fields?.add(field)
  return () => fields?.delete(field)
}
