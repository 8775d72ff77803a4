import { defineComponent, h, type PropType } from 'vue'

/** One row with a drawing of its own: thirty more rows, or a like in one of them, leave the other thousand alone. */
export default defineComponent({
  props: {
    row: { type: null as unknown as PropType<unknown>, required: true },
    index: { type: Number, required: true },
    draw: { type: Function as PropType<(given: { row: never; index: number }) => unknown>, required: true },
  },
  setup: (props) => () => h('div', [props.draw({ row: props.row as never, index: props.index })] as never),
})
