/** The back end takes a new question back by marking it as deleted. */
export const isWithdrawn = ({ q_type, is_delete }: Record<string, unknown>): boolean =>
  Number(q_type) === 1 && Number(is_delete) === 1
