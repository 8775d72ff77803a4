/** The pages of the guarantee. */
export const routes = {
  guarantees: '/pages/jobs/agency-fee/agency-fee',
  start: '/pages/jobs/agency-fee/add-security/add-security',
  refund: '/pages/jobs/withdraw-info/withdraw-info',
  flow: '/pages/jobs/agency-fee/flow-path/flow-path',
  questions: '/pages/jobs/agency-fee/faq/faq',
  rules: '/pages/jobs/agency-fee/Rule-description/Rule-description',
  company: '/pages/discover/enterprise-settlement/enterprise-settlement',
  signUp: '/pages/discover/enterprise-settlement/add-enterprise/add-enterprise',
  submitted: '/pages/discover/enterprise-settlement/add-enterprise/addSuccess/addSuccess',
} as const
