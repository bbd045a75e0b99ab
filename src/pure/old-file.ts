/** Stands where older builds had a module: the name stays taken, and whoever calls it learns why nothing happens. */
export const oldFile = () => ({
  readme(): true {
    console.log('THIS FILE IS OLD AND WE DONT USE IT ANYMORE');
    console.log('Still we need to keep it for our bundle-/rollout-system.');
    return true;
  },
});
