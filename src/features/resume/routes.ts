export const overviewRoute = '/pages/mine/resume/improveResume'
